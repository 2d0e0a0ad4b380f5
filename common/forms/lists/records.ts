declare module '#common/core/records.ts' {
  interface Records {
    /** Somebody has given a form a star. */
    FormStar: { form_id: string }
  }
}
export {}
