export type Said = [by: string, words: string, ...replies: [by: string, words: string][]];

/** Comments on a club's posts: the club, the post's position (0 is the latest), then who says what. */
export const CLUB_COMMENTS: [slug: string, post: number, ...said: Said[]][] = [
  [
    "night-shift",
    0,
    ["bilal", "Parking next to you then. I know the look."],
    ["priya", "Is the noodle truck taking cards yet?"],
    ["samira", "Cards, yes. Compliments, also yes."],
  ],
  ["night-shift", 1, ["isaac", "The search party stands down."]],
  ["night-shift", 2, ["imani", "Next year we fill two pickups."], ["samira", "They rang to say thank you. Twice."]],
  ["salt-road", 0, ["freya", "What is left of my floor fits in an envelope."], ["callum", "Bring the envelope."]],
  [
    "switchback",
    0,
    ["noor", "I stalled once, in March."],
    ["lucia", "Ten minutes at the lookout, please. There's a rock."],
  ],
  ["old-iron", 0, ["rafael", "One of those is mine and it was due in August."], ["viktor", "Flatness takes time."]],
  ["old-iron", 1, ["walter", "Two dollars are under the sugar tin."]],
  ["cold-start", 0, ["pete", "Second white house past the white barn."], ["molly", "Pete, no."]],
  ["sunday-tops", 0, ["teresa", "I'll bring the spare blanket for whoever said they wouldn't need one."]],
  [
    "high-boost",
    0,
    ["omar", "One slot for me. Expectations sold separately."],
    ["chidi", "Last run of the night, please."],
  ],
  ["five-spoke", 0, ["kenji", "Keep the mesh ones under the table until I get there."]],
  ["low-beam", 0, ["chidi", "Washing it now."], ["grace", "Can I carry the tripod and watch?"]],
  ["long-roof", 0, ["imani", "Was it still in tune?"], ["oskar", "It wasn't before."]],
  ["tiny-giants", 0, ["lin", "Make that two ducks."], ["arjun", "One fan belt for me, the economical one."]],
  ["dust-parade", 0, ["finn", "The dotted line is a shortcut."], ["jade", "To where, mate?"]],
];

/** Comments on a build, by its car, with the replies to each. */
export const BUILD_COMMENTS: [key: string, ...said: Said[]][] = [
  [
    "vanilla",
    ["walter", "No respray is the right call.", ["marit", "Can I have that in writing?"], ["walter", "You just did."]],
    ["ellie", "Where did you find the carburettors?", ["marit", "Under Rafael's bench. He denies it."]],
  ],
  ["frost", ["bilal", "How loud is it on a cold start?", ["chidi", "My neighbour no longer owns an alarm clock."]]],
  ["midnight", ["viktor", "Finally a plan with a deadline.", ["rosa", "It's the third deadline."]]],
  [
    "moss",
    ["noor", "Is a second seat heater in the plan?", ["jonas", "It is now."]],
    ["lucia", "Leave room for rocks."],
  ],
  ["rally", ["delphine", "Need a hand in the service park?", ["luc", "Two, if you have them."]]],
];
