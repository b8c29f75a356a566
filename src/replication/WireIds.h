#pragma once

// The type ids that the code itself must know; the table of all types stands in replication/WireTable.cpp.
namespace kelpo::wire {

inline constexpr int Reference = 1;  // no type: what follows stands in the message already
inline constexpr int Type = 183;
inline constexpr int CollectionItem = 244;
inline constexpr int CollectionSimple = 248;
inline constexpr int Container = 250;
inline constexpr int NetPlayer = 252;
inline constexpr int FieldChanged = 253;
inline constexpr int PropertyJoint = 254;
inline constexpr int Signal = 255;

}  // namespace kelpo::wire
