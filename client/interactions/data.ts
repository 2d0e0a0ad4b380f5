import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/interactions/functions.ts'

export const {
  listInteractions,
  getInteraction,
  createInteraction,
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
} = callable(functions)
