import type { Changing } from '#server/core/feature.ts'
import { optOutAt } from '#server/crm/consent/saveConsent.ts'

/** Whoever has opened the link at the end of an email gets no marketing there any more, from nobody in this workspace. `c` stands there. */
export const optOutByLink = (c: Changing, said: { contact_key: string; evidence: string }) =>
  optOutAt({ ...said, channel: 'EMAIL', purpose: 'MARKETING' }, c)
