declare module '#common/core/records.ts' {
  interface Records {
    /** A file of a task that somebody outside may save who follows a ticket. When it is deleted there, it is gone here too. */
    PortalResource: {
      record_id: string
      /** The `CrmConversation` with them. */
      conversation_id: string
      task_id: string
      /** By which the file is found. This is no address, and keeps no file. */
      file_key: string
      /** What they know it by. */
      file_name: string
      revoked_at?: string | null
    }
  }
}
export {}
