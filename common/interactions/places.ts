/** How others recognise what two workspaces share: its icon is the interaction's, or the logos of both. */
export interface InteractionLook {
  id: string
  name: string
  icon?: string | null
  color?: string | null
  sender_workspace: WorkspaceSummary
  receiver_workspace: WorkspaceSummary
}

export interface WorkspaceSummary {
  id: string
  name: string
  logo_url?: string | null
}

/** What says where an interaction has its channel and its space. Without it they are named after the interaction. */
export interface InteractionPlaces {
  id?: string | null
  native_channel_id?: string | null
  native_space_id?: string | null
  shared_space_key?: string | null
  native_workspace_id?: string | null
  sender_workspace?: { id?: string | null } | null
}

export const interactionChannelId = ({ native_channel_id, id }: InteractionPlaces) =>
  native_channel_id || `interaction-channel-${id ?? ''}`

const SPACE = 'interaction-space-'

export const interactionSpaceId = ({ native_space_id, shared_space_key, id }: InteractionPlaces) =>
  native_space_id || shared_space_key || `${SPACE}${id ?? ''}`

/** The interaction whose space this is, if it is one. */
export const interactionOfSpace = (space: string) => (space.startsWith(SPACE) ? space.slice(SPACE.length) : undefined)

/** The workspace in which both lie. */
export const interactionWorkspaceId = ({ native_workspace_id, sender_workspace }: InteractionPlaces) =>
  native_workspace_id || sender_workspace?.id || ''

/** In each of the two workspaces, the team that stands for the people of the other one. */
export const interactionTeamId = (interaction: string, workspace: string) =>
  `interaction-team:${interaction}:${workspace}`
