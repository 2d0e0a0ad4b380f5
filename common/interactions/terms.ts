/** What two workspaces have agreed on, or one proposes to the other. */
export interface InteractionTerms {
  /** Everybody of both sides takes part, also who comes later. Otherwise each side chooses its people. */
  fullInteraction: boolean
  taskHandoffMode: TaskHandoffMode
  channelMode: ChannelMode
  /** Whose storage holds the shared files. */
  storagePayerWorkspaceId: string
  storageLimitBytes: number
  allowCrossWorkspaceChat?: boolean
  shareUsers?: boolean
  allowMentions?: boolean
  allowAssignments?: boolean
  memberCanChat?: boolean
  memberCanMention?: boolean
  memberCanAssign?: boolean
  routerCanCreatePrivateTask?: boolean
  assigneeVisibility?: AssigneeVisibility
}

/** ROUTED: a handed over task waits for a router. DIRECT: it stands in the shared space at once. */
export const TASK_HANDOFF_MODES = ['ROUTED', 'DIRECT'] as const
type TaskHandoffMode = (typeof TASK_HANDOFF_MODES)[number]

/** ANNOUNCEMENTS: only interaction admins write in the shared channel. OFF: there is none to open. */
export const CHANNEL_MODES = ['OPEN', 'ANNOUNCEMENTS', 'OFF'] as const
type ChannelMode = (typeof CHANNEL_MODES)[number]

export const ASSIGNEE_VISIBILITIES = ['PRIVATE', 'EXPOSED'] as const
type AssigneeVisibility = (typeof ASSIGNEE_VISIBILITIES)[number]

export const INTERACTION_STATUSES = [
  'PENDING',
  'COUNTERED',
  'ACTIVE',
  'SUSPENDED',
  'DECLINED',
  'WITHDRAWN',
  'EXPIRED',
  'ENDED',
] as const
export type InteractionStatus = (typeof INTERACTION_STATUSES)[number]

export const PROPOSAL_STATUSES = ['PENDING', 'COUNTERED', 'ACCEPTED', 'DECLINED', 'WITHDRAWN', 'EXPIRED'] as const
export type ProposalStatus = (typeof PROPOSAL_STATUSES)[number]

/** One side has proposed something, and the other has not answered yet. */
export const isRequest = ({ status }: { status: string }) => status === 'PENDING' || status === 'COUNTERED'

/** The people of both sides reach what they share, though a suspended interaction lets them only read. */
export const isInForce = ({ status }: { status: string }) => status === 'ACTIVE' || status === 'SUSPENDED'

/** For an outside partner: careful, until somebody allows more. */
export const defaultTerms = (payer: string): InteractionTerms => ({
  fullInteraction: false,
  taskHandoffMode: 'ROUTED',
  channelMode: 'OPEN',
  storagePayerWorkspaceId: payer,
  storageLimitBytes: 5e9,
  allowCrossWorkspaceChat: true,
  shareUsers: true,
  allowMentions: true,
  allowAssignments: true,
  memberCanChat: true,
  memberCanMention: true,
  memberCanAssign: false,
  routerCanCreatePrivateTask: true,
  assigneeVisibility: 'PRIVATE',
})

/** In a full connection there are no roles to tell apart: everybody may do what members of one workspace do. */
export const toFullTerms = (terms: InteractionTerms): InteractionTerms => ({
  ...terms,
  fullInteraction: true,
  taskHandoffMode: 'DIRECT',
  channelMode: 'OPEN',
  allowCrossWorkspaceChat: true,
  shareUsers: true,
  allowMentions: true,
  allowAssignments: true,
  memberCanChat: true,
  memberCanMention: true,
  memberCanAssign: true,
  routerCanCreatePrivateTask: true,
})

/** Terms for chosen people: what was chosen before a passage through a full connection, with the latest storage. */
export const toControlledTerms = (
  { storagePayerWorkspaceId, storageLimitBytes, assigneeVisibility }: InteractionTerms,
  remembered: Partial<InteractionTerms> = {},
): InteractionTerms => ({
  ...defaultTerms(storagePayerWorkspaceId),
  ...remembered,
  storagePayerWorkspaceId,
  storageLimitBytes,
  assigneeVisibility,
  fullInteraction: false,
})
