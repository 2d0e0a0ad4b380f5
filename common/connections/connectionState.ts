/** REFUSED: somebody has to connect it again. */
export type ConnectionProblem = 'REFUSED' | 'UNAVAILABLE'

/** What the record of a connection says of how it stands. */
export interface ConnectionState {
  status: 'CONNECTED' | 'ATTENTION'
  last_error?: ConnectionProblem | null
  /** When somebody has last entered a key. */
  connected_at?: string | null
}
