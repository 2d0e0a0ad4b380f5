/** The channel on which people hear that leave has changed which they have to do with. */
export const LEAVE_NEWS = '/leave'
