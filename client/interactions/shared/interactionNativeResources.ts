import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import {
  type InteractionPlaces,
  interactionChannelId,
  interactionSpaceId,
  interactionWorkspaceId,
} from '#common/interactions/places.ts'

/** The address of the channel that two workspaces share. */
export const interactionChannelLink = (interaction: InteractionPlaces) =>
  createPageUrl('Chat', { channel: interactionChannelId(interaction) })

/** The address of the space that they share. */
export const interactionSpaceLink = (interaction: InteractionPlaces) =>
  createPageUrl('SpaceDetail', {
    space_id: interactionSpaceId(interaction),
    workspace_id: interactionWorkspaceId(interaction),
  })
