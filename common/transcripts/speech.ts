/** So many samples of a voice make a second. Models for speech want no more. */
export const SPEECH_RATE = 16_000
