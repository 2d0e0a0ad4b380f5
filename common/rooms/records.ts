export const ROOM_TYPES = ['TEXT', 'VOICE', 'MEETING', 'ANNOUNCEMENT'] as const
export type RoomType = (typeof ROOM_TYPES)[number]

/** WORKSPACE: everybody in it may join. TEAMS: only some teams. INVITE: others do not even find it. */
export const ROOM_ACCESS_TYPES = ['WORKSPACE', 'TEAMS', 'INVITE'] as const
export type RoomAccess = (typeof ROOM_ACCESS_TYPES)[number]

declare module '#common/core/records.ts' {
  interface Records {
    /** A lasting place to meet. What is written and said there belongs to its channel, and only to those who have joined. */
    Room: {
      channel_id: string
      name: string
      slug: string
      description?: string
      icon?: string
      category?: string
      room_type: RoomType
      access_type: RoomAccess
      allowed_team_ids?: string[]
      member_limit?: number | null
      guest_access_enabled?: boolean
      member_count?: number
      /** It stands in no list any more, and nobody writes there. */
      is_archived?: boolean
      /** Whoever made it has left it with the workspace. From then on those who are in it look after it together. */
      has_lost_maker?: boolean
      /** How many talk there right now. */
      live_count?: number
    }
  }
}
