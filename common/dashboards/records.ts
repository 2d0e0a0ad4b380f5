declare module '#common/core/records.ts' {
  interface Records {
    /** What somebody has arranged on their simple home, and what they have chosen there. Each scope has one record. */
    SimpleView: {
      scope: string
      /** Counts its changes, so that nobody replaces what they have not seen. */
      revision: number
      value: unknown
    }
  }
}
export {}
