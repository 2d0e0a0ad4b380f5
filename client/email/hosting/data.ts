import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import * as functions from '#common/email/hosting/functions.ts'

const { listHostedOperations, listHostedResources, listPossibleOwners, readHostedMailOptions, ...calls } = callable(
  functions,
  {},
)
export const {
  chooseOwner,
  operateHostedResource,
  reconcileHostedOperation,
  reserveHostedAddress,
  reviewHostedOperation,
} = calls

const kinds = ['HostedResource', 'HostedDomain', 'MailboxConnection']
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)

async function readHosting(workspace_id: string) {
  const [options, resources] = await Promise.all([
    readHostedMailOptions({ workspace_id }),
    listHostedResources({ workspace_id }),
  ])
  return { options, resources }
}
const useHosting = createSharedAnswers(readHosting, concerns)

/** The addresses that the person looks after, and what they may do here. */
export const useHostedMail = () => useHosting(useActiveWorkspaceId())

/** What has been done with an address, the newest first. */
export const useHostedOperations = (resource_id: string) =>
  useAnswer(
    () => listHostedOperations({ resource_id }),
    // Whoever owns a mailbox hears only of that.
    ({ entity }) => entity === 'HostedOperation' || entity === 'MailboxConnection',
  )

/** Who can look after what a mailbox does by itself. */
export const usePossibleOwners = (resource_id: string) => useAnswer(() => listPossibleOwners({ resource_id }), concerns)
