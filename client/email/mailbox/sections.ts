import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { EmailSection } from '#client/email/shared/EmailSection.ts'

/** Every Something.email.ts of this feature is a section of the page. */
const files = import.meta.glob<EmailSection>('../**/*.email.ts', { import: 'default', eager: true })

export const emailSections = Object.values(files)
  .toSorted((one, other) => one.order - other.order)
  .map(section => ({
    ...section,
    Content: lazyPage(section.load, section.key),
    Count: section.loadCount && lazyPage(section.loadCount, `${section.key}Count`),
  }))

/** Leads to all connections of mailboxes, and with `new` to another one. */
export const CONNECTIONS = 'CONNECTIONS'

/** Leads to the workspace's own domains and addresses. */
export const HOSTING = 'HOSTING'
