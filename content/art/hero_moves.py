"""How heroes move."""
import definitions


class Moves:
    """All animations, for the front and the back view. The back has no face."""

    def __init__(self, rig, has_face):
        self.rig, self.has_face = rig, has_face
        self.ahead = 1 if has_face else -1  # the game mirrors the back view

    def face(self, eyes="eyes", mouth="mouth", parts=4):
        """A face during an animation. With a list, different eyes follow each other evenly."""
        if not self.has_face:
            return {}
        looks = [f"eyes_{it}" if it else "eyes" for it in eyes] if isinstance(eyes, list) else [eyes] * parts
        return {"eyes": {"attachment": looks}, "mouth": {"attachment": [mouth] * 2}}

    def blinking(self, mouth="mouth"):
        return self.face([""] * 14 + ["closed"], mouth)

    def stand(self):
        for name in ("idle", "idle_down"):
            self.rig.loop(name, 1.8, body={"scale": [(1, 1), (1.025, 0.965)]},
                          head={"at": [(0, 0), (0, -1.6)], "angle": [0, 1.5, 0, -1]}, arm_front={"angle": [0, -4]},
                          arm_back={"angle": [0, 4]}, **self.blinking())

    def run(self):
        for name, lean, step in (("run", -8, 42), ("run_front", -5, 36), ("run_down", 0, 22), ("run_back", 7, -34),
                                 ("run_back_down", 4, -20)):
            lift = [(0, 0), (1, 7), (0, 1), (0, 0)]
            self.rig.loop(
                name, 0.42, leg_front={"angle": [-step, 0, step, 0], "at": lift},
                leg_back={"angle": [step, 0, -step, 0], "at": lift[2:] + lift[:2]},
                body={"at": [(0, 0), (0, 6), (0, 0), (0, 6)], "angle": [lean - 2, lean + 2],
                      "scale": [(1.05, 0.94), (0.97, 1.04), (1.05, 0.94), (0.97, 1.04)]},
                head={"angle": [-lean / 2 - 3, -lean / 2 + 3], "at": [(0, 0), (0, -3), (0, 0), (0, -3)]},
                arm_front={"angle": [5, -5]}, arm_back={"angle": [-24, 24]},
                shadow={"color": [(1, 1, 1, 1), (1, 1, 1, 0.75)] * 2})

    def shoot(self):
        """Weapons have a drawing for each direction, so only the muzzle turns with the shot. For shots
        upwards, the arm turns, too."""
        fire = {"flash": {"attachment": ["flash", None, None, None]}}
        for suffix, turn, muzzle in (("", 0, 0), ("_side_top", 30, 0), ("_side_bottom", 0, -40), ("_bottom", 0, -75)):
            kick = {"angle": [turn, turn + 15, turn + 3, turn], "at": [(0, 0), (-7, 0), (-2, 0), (0, 0)]}
            recoil = {"body": {"angle": [0, 5, 0]}, "head": {"angle": [0, 4, 0]}}
            self.rig.once("range_shoot" + suffix, 0.24, arm_front=kick, muzzle={"angle": [muzzle]}, **fire, **recoil)
            self.rig.once("range_push" + suffix, 0.3, arm_front=kick, **recoil)
            hand = "front_range" if self.has_face else "back_range"
            self.rig.once("range_throw" + suffix, 0.5, {hand: {"attachment": [..., ..., None, None, None, None]}},
                          arm_front={"angle": [turn, turn - 60, turn + 24, turn, turn]},
                          body={"angle": [0, 10, -12, -4, 0]}, head={"angle": [0, 4, -4, 0]})
        for suffix, turn in (("", 0), ("_top", 30), ("_bottom", 0)):
            self.rig.still("range_aim" + suffix, arm_front={"angle": [turn]})
            self.rig.still("range_aim_run" + suffix, arm_front={"angle": [turn]})
            self.rig.once("range_reload" + suffix, 0.5, head={"angle": [0, -8, -6, 0]},
                          arm_front={"angle": [turn, turn - 35, turn - 22, turn - 36, turn]},
                          arm_back={"angle": [0, 20, 4, 22, 0]})

    def strike(self):
        """A swing from behind the hip, and a slam from above the head; the whole body goes along."""
        step = {"at": [(0, 0), (-5, 0), (10, 0), (7, 0), (0, 0)]}
        for suffix, turn in (("", 0), ("_side_top", 20), ("_side_bottom", -20), ("_bottom", -34)):
            self.rig.once("melee_swing" + suffix, 0.4, self.face("eyes", "mouth_open", 2),
                          arm_front={"angle": [0, -84, turn + 12, turn + 16, 0]},
                          weapon={"angle": [0, -40, 14, 20, 0]}, body={"angle": [0, 14, -14, -10, 0], **step},
                          head={"angle": [0, -8, 8, 4, 0]}, arm_back={"angle": [0, 40, -40, -20, 0]})
            self.rig.once("melee_slam" + suffix, 0.6, self.face("eyes", "mouth_open", 2),
                          arm_front={"angle": [0, 92, 104, turn - 34, turn - 30, 0]},
                          weapon={"angle": [0, 10, 24, 0, 0, 0]},
                          body={"angle": [0, 10, 14, -22, -18, 0],
                                "scale": [(1, 1), (0.95, 1.08), (0.95, 1.08), (1.1, 0.88), (1, 1)]},
                          head={"angle": [0, 4, 4, 8, 0]}, arm_back={"angle": [0, 60, 70, -30, 0]},
                          shock=self.raise_dust())
        # These turn the dust. The game plays them in part, for all directions in between.
        for name, turn in (("blow_up", 90), ("blow_down", -90)):
            self.rig.still(name, blow={"angle": [self.ahead * turn]}, shock={"angle": [-self.ahead * turn]})
        for suffix, turn in (("", 14), ("_top", 30), ("_bottom", -4)):
            self.rig.still("melee_aim" + suffix, arm_front={"angle": [turn]})
            self.rig.still("melee_aim_run" + suffix, arm_front={"angle": [turn]})
            self.rig.once("melee_reload" + suffix, 0.4, arm_front={"angle": [turn, turn + 20, turn]})

    def raise_dust(self):
        """The dust that the hammer raises in front of the hero, as far as it hits."""
        hammer = definitions.read("CommonSettings")["HammerWeapon"]
        size = 2 * hammer["Radius"]
        return {"at": [(self.ahead * 100 * hammer["DistanceToCenter"], 0)],
                "scale": [(size * part, size * part) for part in (0, 0, 0, 0, 0.96, 1, 1)],
                "attachment": [None] * 3 + ["shock"] * 3 + [None],
                "color": [(1, 1, 1, 1)] * 5 + [(1, 1, 1, 0.5), (1, 1, 1, 0)]}

    def suffer(self):
        self.rig.once("damage", 0.32, body={"angle": [0, 16, -3, 0], "at": [(0, 0), (-7, 2), (0, 0), (0, 0)]},
                      head={"angle": [0, 18, -4, 0]}, arm_back={"angle": [0, 40, 0]},
                      **self.face("eyes_hurt", "mouth_open"))
        self.rig.once("die", 0.9,
                      main={"angle": [0, -12, 40, 86, 84, 86],
                            "at": [(0, 0), (0, 10), (-8, 22), (-16, 6), (-16, 9), (-16, 6)]},
                      leg_front={"angle": [0, 30, -20, 10]}, leg_back={"angle": [0, -30, 20, -8]},
                      arm_back={"angle": [0, 90, 130, 100]}, head={"angle": [0, 20, -14, 8]},
                      **self.face("eyes_hurt", "mouth_open"))
        self.rig.once("appear", 0.45,
                      main={"scale": [(0.2, 0.2), (0.8, 1.26), (1.1, 0.88), (1, 1)],
                            "at": [(0, 60), (0, 20), (0, 0), (0, 0)]})

    def pose(self):
        """Animations for the menus and for the end of a match."""
        loop, once = self.rig.loop, self.rig.once
        hop = {"at": [(0, 0), (0, 14), (0, 0), (0, 0)], "scale": [(1.08, 0.9), (0.95, 1.07), (1.08, 0.9), (1, 1)]}
        once("start_menu_jump", 0.9,
             main={"at": [(0, 130), (0, 0), (0, 22), (0, 0), (0, 0)],
                   "scale": [(0.9, 1.15), (1.2, 0.75), (0.96, 1.06), (1.05, 0.95), (1, 1)]},
             arm_back={"angle": [120, -10, 40, 0]}, **self.face("eyes_happy", "mouth_grin"))
        loop("start_menu_idle2", 3.2, body={"scale": [(1, 1), (1.03, 0.96)] * 2, "angle": [0, -2, 0, 2]},
             head={"angle": [0, 5, 0, -5], "at": [(0, 0), (0, -2)] * 2}, arm_back={"angle": [0, 10, 0, -6]},
             arm_front={"angle": [0, -5, 0, 5]}, **self.blinking())
        once("start_menu_look", 2.6, head={"angle": [0, 10, 10, -9, -9, 0, 0]}, body={"angle": [0, 4, 4, -4, -4, 0]},
             arm_back={"angle": [0, 0, 130, 150, 130, 150, 0]},
             **self.face(["", "closed", "", "", "happy", "happy", ""], "mouth_grin"))
        loop("lobby_Kid", 0.9, main=hop, arm_back={"angle": [20, 70, 20, 0]}, head={"angle": [3, -3]},
             **self.face("eyes_happy", "mouth_grin"))
        loop("lobby_Pirate", 2.4, body={"angle": [-6, 6]}, head={"angle": [6, -6]}, leg_front={"angle": [5, -5]},
             leg_back={"angle": [5, -5]}, arm_back={"angle": [0, 10, 140, 150, 140, 10]},
             **self.blinking("mouth_grin"))
        loop("lobby_Robot", 2.0, head={"angle": [0, 0, 14, 14, 0, 0, -14, -14]}, body={"at": [(0, 0), (0, 2)] * 4},
             arm_back={"angle": [0, 0, 90, 90, 90, 0]}, arm_front={"angle": [0, 0, 0, -20, -20, 0]},
             **self.blinking())
        loop("lobby_Rival", 1.6, leg_back={"angle": [0, 16, 0, 16, 0, 0, 0, 0]}, body={"angle": [5]},
             head={"angle": [6, 8, 6, 2]}, arm_back={"angle": [-60]}, arm_front={"angle": [-10]},
             **self.blinking("mouth_sad"))
        loop("1st", 0.7, main={"at": [(0, 0), (0, 34)], "scale": [(1.12, 0.86), (0.95, 1.07)]},
             arm_front={"angle": [95, 120]}, arm_back={"angle": [150, 110]}, leg_front={"angle": [0, -30]},
             leg_back={"angle": [0, 30]}, head={"angle": [4, -4]}, **self.face("eyes_happy", "mouth_grin"))
        loop("2nd", 1.0, main=hop, arm_back={"angle": [100, 130]}, head={"angle": [4, -4]},
             **self.face("eyes_happy", "mouth"))
        loop("3rd", 1.8, body={"angle": [-3, 3], "scale": [(1, 1), (1.02, 0.97)]}, arm_back={"angle": [40, 60]},
             head={"angle": [8, -4]}, **self.blinking())
        loop("4th", 2.6, body={"scale": [(1.03, 0.92), (1.02, 0.95)], "angle": [-8]},
             head={"angle": [-16, -12], "at": [(3, -4)]}, arm_front={"angle": [-22, -18]},
             arm_back={"angle": [-14, -10]}, **self.face("eyes_closed", "mouth_sad"))
