declare module '#common/core/records.ts' {
  interface Records {
    /** Which records somebody has taken along, and until when they may send what they change there. */
    CrmOfflinePack: { record_ids: string[]; expires_at: string }
  }
}
export {}
