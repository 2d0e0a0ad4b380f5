import type { ComponentType } from 'react'
import type { CurrentAccess } from '#client/core/access/useWorkspaceAccess.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'

/**
 * A part of the page of email, in a file of its own:
 *
 *     // client/email/drafts/drafts.email.ts
 *     export default {
 *       key: 'DRAFTS',
 *       title: ['Drafts', 'پیش‌نویس‌ها', 'Taslaklar'],
 *       order: 40,
 *       load: () => import('#client/email/drafts/NativeEmailDrafts.tsx'),
 *     } satisfies EmailSection
 *
 * It draws its rows below the head of the list, and learns from `useEmailPage()` which mailbox is open. What people open
 * there stands beside the list, in an `EmailPane`.
 */
export interface EmailSection {
  /** Its name in the address: `/WorkspaceEmail?section=DRAFTS`. */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** Where its row stands: small numbers first. */
  order: number
  /**
   * True for what belongs to no single mailbox, such as their connections: it stands below all of them, fills the page, and
   * has a head of its own.
   */
  isWhole?: boolean
  /** Only a whole one has an icon. */
  icon?: RiridaIcon
  isShown?: (access: CurrentAccess) => boolean
  load: () => Promise<{ default: ComponentType }>
  /** Draws how much waits there in a mailbox, beside its title. */
  loadCount?: () => Promise<{ default: ComponentType<{ mailboxId: string }> }>
}
