/** What the assistant is called where it takes part in a call. No account has such an address. */
export const ORLEK_ASSISTANT_PARTICIPANT_EMAIL = 'orlek'
