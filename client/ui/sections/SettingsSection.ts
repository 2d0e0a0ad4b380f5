import type { ComponentType } from 'react'
import type { Account } from '#common/account/session.ts'

/**
 * A tab of the settings page. Each is the default export of a file `Something.settings.ts`, wherever that lies:
 *
 *     export default {
 *       key: 'security',
 *       title: ['Account security', 'امنیت حساب', 'Hesap güvenliği'],
 *       words: ['password devices', 'رمز عبور دستگاه‌ها', 'şifre cihazlar'],
 *       order: 30,
 *       load: () => import('#client/account/security/SecuritySettings.tsx'),
 *     } satisfies SettingsSection
 */
export interface SettingsSection {
  /** What the address calls it: `/Settings?section=security`. */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** What else people look for who mean it, in the same languages. */
  words?: [english: string, persian: string, turkish: string]
  /** Where it stands among the tabs: small numbers first. */
  order: number
  /** Its panels, which are loaded when somebody opens the tab. They stay as they are while other tabs are open. */
  load: () => Promise<{ default: ComponentType }>
  /** For a section that is not for everybody. */
  isFor?: (user: Account) => boolean
}
