import type { Interaction } from '#common/interactions/functions.ts'

type Sides = Pick<Interaction, 'sender_workspace' | 'receiver_workspace'>

/** The other one of the two workspaces, as one of them sees it. */
export const partnerOf = ({ sender_workspace, receiver_workspace }: Sides, workspaceId: string) =>
  sender_workspace.id === workspaceId ? receiver_workspace : sender_workspace
