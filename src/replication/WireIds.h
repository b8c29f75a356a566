#pragma once

// The type ids that the code itself needs. The table of all types is in replication/WireTable.cpp.
namespace kelpo::wire {

inline constexpr int Reference = 1;  // not a type: refers to an object that the message contains already
inline constexpr int Type = 183;
inline constexpr int CollectionItem = 244;
inline constexpr int CollectionSimple = 248;
inline constexpr int Container = 250;
inline constexpr int NetPlayer = 252;
inline constexpr int FieldChanged = 253;
inline constexpr int PropertyJoint = 254;
inline constexpr int Signal = 255;

}  // namespace kelpo::wire
