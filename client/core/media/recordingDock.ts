/** Where the person wants to have what tells of recordings: one corner for all of it. */
export const RECORDING_DOCK_CORNER_KEY = 'ririda:recording-corner'
