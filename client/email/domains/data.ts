import { useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import * as functions from '#common/email/domains/functions.ts'

const { listHostedDomains, observeDomain, ...calls } = callable(functions, {})
export const { operateDomain, reserveDomain, reviewDomainLifecycle } = calls

/** Each domain is looked at by itself: its card shows how that goes. */
export const lookAtDomain = asRequest('HOSTED_DOMAIN', observeDomain, ({ domain_id }) => ({ subject: domain_id }))

const concerns = ({ entity }: EntityChangeEvent) => entity === 'HostedDomain'
const domains = createSharedAnswers(workspace_id => listHostedDomains({ workspace_id }), concerns)

/** The workspace's own domains. */
export function useHostedDomains() {
  const live = domains(useSyncExternalStore(followWorkspace, getActiveWorkspaceId))
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
