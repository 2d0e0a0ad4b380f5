/** Of so many people the server says at once who is here. */
export const MOST_PRESENT = 500
