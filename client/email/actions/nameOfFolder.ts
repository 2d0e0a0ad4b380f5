import { textIn } from '#client/email/actions/copy.ts'
import type { Language } from '#common/core/text/language.ts'

/** What people call a folder: those that mail servers make are English there for everybody. */
export function nameOfFolder({ name }: { name: string }, language?: Language) {
  const t = textIn(language)
  const usual: Record<string, string | undefined> = {
    inbox: t('Inbox'),
    archive: t('Archive'),
    drafts: t('Drafts'),
    junk: t('Junk'),
    sent: t('Sent'),
    trash: t('Trash'),
  }
  return usual[name.toLowerCase()] ?? name
}
