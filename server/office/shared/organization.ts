import type { RecordOf } from '#common/core/records.ts'
import type { OrganizationState } from '#common/office/units.ts'
import type { Rule } from '#server/core/access.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { notEnabled } from '#server/office/errors.ts'

/** Everybody who works in the company: guests, interns and who is there for e-mail alone have no part in its office. */
export const insider: Rule<unknown> = {
  needs: 'workspace',
  check(_, { caller }) {
    if (!caller.standing) throw forbidden()
  },
}

/** What the workspace has set up, or nothing as long as nobody has. */
export const findOrganization = async (c: Pick<Reading, 'asSystem'>) =>
  (await c.asSystem.list('Organization', { limit: 1 }))[0]

type Organization = Pick<RecordOf<'Organization'>, 'head_email'> | undefined

/** The owner appoints the head of Systems and Procedures, and these two look after everything else. */
export function capabilitiesOf({ caller }: Pick<Reading, 'caller'>, organization: Organization) {
  const isHead = !!caller.standing && caller.email === organization?.head_email
  const looksAfter = caller.isOwner || isHead
  return {
    edit: looksAfter,
    numbering: looksAfter,
    appoint: caller.isOwner,
  } satisfies OrganizationState['capabilities']
}

/** The organization for somebody who may do this to it. Nobody else changes it until that is done. */
export async function takeOrganization(c: Changing, capability: keyof OrganizationState['capabilities']) {
  await waitForTurn(c.queries, `organization of ${c.caller.workspace}`)
  const organization = await findOrganization(c)
  if (!capabilitiesOf(c, organization)[capability]) throw forbidden()
  return (
    organization ??
    c.asSystem.create('Organization', {
      id: fixedId('organization', c.caller.workspace),
      enabled: false,
      revision: 0,
    })
  )
}

export function checkEnabled({ enabled }: Pick<RecordOf<'Organization'>, 'enabled'>) {
  if (!enabled) throw notEnabled()
}

/** Lets open pages know that the chart or the series are others now. */
export const tellOfChange = (c: Changing, { id }: Pick<RecordOf<'Organization'>, 'id'>) =>
  c.asSystem.update('Organization', id, { changed_at: new Date().toISOString() })

type Event = RecordOf<'OrganizationEvent'>

/** Keeps in the history what somebody has done. */
export const noteEvent = (c: Changing, event: Event['event'], details: Pick<Event, 'subject' | 'reason'> = {}) =>
  c.asSystem.create('OrganizationEvent', { event, ...details })
