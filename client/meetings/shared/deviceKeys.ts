/** Set as long as something that was said in a call waits on this device to be written down: every page looks there. */
export const HAS_TURNS = 'ririda:said'
