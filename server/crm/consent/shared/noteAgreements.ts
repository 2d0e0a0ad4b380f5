import { type ConsentCase, consentStatus, findOwn } from '#common/crm/consent/consentStatus.ts'
import type { Changing } from '#server/core/feature.ts'
import { caseOf, takeTurn } from '#server/crm/consent/saveConsent.ts'
import { findConsents } from '#server/crm/consent/shared/findPermitted.ts'

/** Notes of many at once that they have agreed, and answers of how many. Of whoever has ever opted out, nobody says so but by a review. */
export async function noteAgreements(asked: readonly ConsentCase[], evidence: string, c: Changing) {
  const keys = [...new Set(asked.map(({ contact_key }) => contact_key))].toSorted()
  for (const contact_key of keys) await takeTurn({ contact_key }, c) // or whoever opts out at this moment would be overruled
  const consents = keys.length ? await findConsents(keys, c) : []
  const open = asked.filter(each => consentStatus(consents, each) === 'UNKNOWN')
  const said = { status: 'OPTED_IN', evidence, permitted_at: new Date().toISOString() } as const
  for (const each of open) {
    const own = findOwn(consents, each)
    if (own) await c.asSystem.update('CrmConsent', own.id, said)
    else await c.asSystem.create('CrmConsent', { ...caseOf(each), ...said })
  }
  return open.length
}
