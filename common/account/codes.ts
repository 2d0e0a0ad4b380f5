export type CodeChannel = 'email' | 'sms'

/** What the server answers when a code goes out. */
export interface CodeSending {
  sent: boolean
  /** Where it goes, with most of the address hidden. */
  maskedDestination: string
  /** How long to wait before the next one. */
  resendAfterSeconds: number
  /** How long the code works. */
  expiresInSeconds: number
}

/** Asks a person for a code of six digits, which is sent to them once they have chosen where. */
export interface CodeChallenge extends Partial<CodeSending> {
  challengeToken: string
  channel: CodeChannel
  methods: { channel: CodeChannel; maskedDestination: string; available: boolean }[]
}

/** What a browser sends when the person has entered a code. */
export interface CodeAnswer {
  challenge_token: string
  code: string
}

/** The same for a mobile number that somebody wants to verify. */
export interface PhoneChallenge extends Partial<CodeSending> {
  challengeToken: string
  maskedPhone: string
}
