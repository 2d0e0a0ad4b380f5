declare module '#common/core/records.ts' {
  interface Records {
    /** Something deleted, with all that lay in it. It can be restored for a while. */
    TrashItem: {
      original_entity: string
      original_id: string
      original_data: Record<string, unknown>
      title: string
      /** When it would begin or has begun: all dates of a series have one title. */
      start_at?: string
      /** Names of what it lay in, such as space_name and list_name. */
      location: Record<string, string>
      deleted_by: string
      deleted_by_user_id: string
      /** Instants. */
      deleted_at: string
      restore_until: string
      /** How many records went together. */
      item_count: number
      /** There is something in it that whoever deleted it could not see. */
      holds_closed?: boolean
    }
  }
}
export {}
