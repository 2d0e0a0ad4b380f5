/** Set as long as recordings wait on this device. Every page looks there, and loads the recorder only if there are some. */
export const HAS_UNSAVED_CLIPS = 'ririda:unsaved-clips'
