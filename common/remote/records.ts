/**
 * WAITING: the host has a code to give away. PENDING: somebody was asked whether they want help. ACCEPTED: there are two people,
 * and whoever is the host decides what the other sees.
 */
export type RemoteStatus = 'WAITING' | 'PENDING' | 'ACCEPTED' | 'DECLINED' | 'CANCELLED' | 'EXPIRED' | 'ENDED'

declare module '#common/core/records.ts' {
  interface Records {
    /** Somebody shows their screen to one other person. It belongs to these two alone. */
    RemoteSession: {
      status: RemoteStatus
      host_email: string
      host_name: string
      viewer_email?: string | null
      viewer_name?: string | null
      /** The viewer has asked for it, and needed no code. */
      is_request?: boolean
      started_at?: string | null
      ended_at?: string | null
      /** The connections by which the two take part. */
      host_connection?: string | null
      viewer_connection?: string | null
      /** Since when their connection is gone, unless they are back. */
      host_away_since?: string | null
      viewer_away_since?: string | null
    }
  }
}
