// Every page looks there, and loads what they are about only if there is something.

/** The call that this tab is in: after a reload it comes back to it. */
export const STORED_CALL = 'ririda:call'
/** The same for a meeting whose page was closed: the next page asks whether the person wants to go back. */
export const LEFT_MEETING = 'ririda:left-meeting'
/** Set as long as a recording waits on this device. */
export const HAS_RECORDED = 'ririda:recorded'
