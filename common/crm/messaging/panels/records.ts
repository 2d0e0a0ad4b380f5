declare module '#common/core/records.ts' {
  interface Records {
    /** Which lines of an SMS panel receive, and how that goes. There is one for each panel, or none yet. */
    ReceivingSettings: {
      panel_id: string
      /** Rises with what people change, and not with what comes in. */
      revision: number
      enabled: boolean
      lines: string[]
      /** It receives in their name, as long as they look after the panels. */
      principal_email: string
      /** Twilio signs with it what it tells us. */
      hasAuthToken: boolean
      /** All that has come in until then is here. */
      since: string
      lastSuccessAt: string | null
      /** How many messages have come in by themselves. */
      imported: number
      lastErrorCode: ReceivingProblem | null
      /** More came in than could be fetched at once: somebody has to look at the older pages. */
      reviewRequired: boolean
    }
  }
}
export type ReceivingProblem = 'REFUSED' | 'UNAVAILABLE' | 'PRINCIPAL_LOST_ACCESS'
