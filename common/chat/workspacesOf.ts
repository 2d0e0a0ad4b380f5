import type { Conversation } from '#common/chat/functions.ts'

/** Where a conversation stands: what two workspaces share, in both. Between people alone it belongs to none. */
export const workspacesOf = ({ workspace_id, interaction }: Conversation) =>
  [...new Set([workspace_id, interaction?.sender_workspace.id, interaction?.receiver_workspace.id])].flatMap(
    id => id ?? [],
  )
