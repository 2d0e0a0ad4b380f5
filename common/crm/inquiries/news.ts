/** The channel on which people hear that they have got an inquiry, or no longer have it. */
export const INQUIRY_NEWS = '/inquiries'
