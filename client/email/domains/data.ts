import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import * as functions from '#common/email/domains/functions.ts'

const { listHostedDomains, observeDomain, ...calls } = callable(functions, {})
export const { operateDomain, reserveDomain, reviewDomainLifecycle } = calls

/** Each domain is looked at by itself: its card shows how that goes. */
export const lookAtDomain = asRequest('HOSTED_DOMAIN', observeDomain, ({ domain_id }) => ({ subject: domain_id }))

const concerns = ({ entity }: EntityChangeEvent) => entity === 'HostedDomain'
const useDomains = createSharedAnswers((workspace_id: string) => listHostedDomains({ workspace_id }), concerns)

/** The workspace's own domains. */
export const useHostedDomains = () => useDomains(useActiveWorkspaceId())
