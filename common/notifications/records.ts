declare module '#common/core/records.ts' {
  interface Records {
    /** A notification that goes out with the person's next mail. */
    WaitingMail: { title: string; message: string; url: string; item_id?: string | null }
  }
}
export {}
