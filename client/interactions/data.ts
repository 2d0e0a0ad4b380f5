import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/interactions/functions.ts'

const server = callable(functions)
export const {
  listInteractions,
  getInteraction,
  counterInteraction,
  resubmitInteraction,
  acceptInteraction,
  declineInteraction,
  withdrawInteraction,
  suspendInteraction,
  resumeInteraction,
  terminateInteraction,
  replaceParticipants,
  updateInteractionPreferences,
  updateInteractionAppearance,
  getInteractionSettings,
  updateInteractionSettings,
  searchWorkspaces,
  searchWorkspacesToBlock,
} = server
export const createInteraction = asRequest('INTERACTION', server.createInteraction, ({ name }) => ({ name }))
