import type { Interaction } from '#common/interactions/functions.ts'

type Sides = Pick<Interaction, 'name' | 'sender_workspace' | 'receiver_workspace'>

/** The other one of the two workspaces, as one of them sees it. Once that is gone, only what both shared has a name. */
export function partnerOf({ name, sender_workspace, receiver_workspace }: Sides, workspaceId: string) {
  const partner = sender_workspace.id === workspaceId ? receiver_workspace : sender_workspace
  return partner.name ? partner : { ...partner, name }
}
