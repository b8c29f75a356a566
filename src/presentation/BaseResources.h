#pragma once

#include <string>
#include <vector>

namespace kelpo {

// Loaded at every start, before the first screen: sound banks, and everything that menus and matches share.
inline const std::vector<std::string> SoundResources{"sounds_master",
                                                     "sounds_music_menu",
                                                     "sounds_buttons",
                                                     "sounds_stickers",
                                                     "sounds_ingameevent",
                                                     "sounds_heroreaction",
                                                     "sounds_music_videotutorial",
                                                     "sounds_meta_chests"};

inline const std::vector<std::string> ResourceSystemBaseResources{
    "sounds_audioeventmapperconfig",
    "rigs_hero_base",
    "atlases_arsenal",
    "atlases_avatars",
    "atlases_backgrounds",
    "atlases_common",
    "atlases_final",
    "atlases_icons_menu",
    "atlases_icons_stats",
    "atlases_icons_stickers",
    "atlases_icons_gameresources",
    "atlases_icons_chests",
    "atlases_titlescreen",
    "atlases_masks",
    "atlases_tutorial",
    "atlases_tips",
    "atlases_preloader",
    "prefabs_screens_arsenalscreen",
    "prefabs_screens_matchresultsscreen",
    "prefabs_screens_itemscreen",
    "prefabs_screens_levelupscreen",
    "prefabs_screens_titlescreen",
    "prefabs_screens_matchmakingscreen",
    "prefabs_screens_overlaymessage",
    "prefabs_screens_registrationscreen",
    "prefabs_screens_shoppopuppage",
    "prefabs_screens_startingmatchscreen",
    "prefabs_screens_topcontrolscontainer",
    "prefabs_screens_tutorialscreen",
    "prefabs_screens_matchloadingscreen",
    "prefabs_screens_skinsscreen",
    "prefabs_screens_chestsscreen",
    "prefabs_screens_shopscreen",
    "prefabs_screens_openchestscreen",
    "prefabs_screens_debugtoolsscreen",
    "prefabs_screens_locationschedulescreen",
    "fxs_prefabs_battle_fx_bubblesburn",
    "fxs_prefabs_battle_fx_bubblesgun",
    "fxs_prefabs_battle_fx_fireburn",
    "fxs_prefabs_battle_fx_magnet",
    "fxs_prefabs_battle_perk",
    "fxs_prefabs_battle_perk_fin",
    "rigs_ui_chests",
};

}  // namespace kelpo
