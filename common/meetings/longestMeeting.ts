/** In minutes. Whoever has more to talk about meets again. */
export const LONGEST_MEETING = 1440
