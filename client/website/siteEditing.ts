import { createContext, use } from 'react'
import type { Language } from '#common/core/text/language.ts'
import type { SiteContent } from '#common/website/siteContent.ts'

interface SiteEditing {
  content: SiteContent
  /** Changes a copy of the document, which then is the draft. */
  update: (change: (content: SiteContent) => unknown) => void
  /** The language whose texts are edited. */
  editLang: Language
  /** Another one whenever the document was saved or read again. */
  revision: string
}

export const SiteEditingContext = createContext<SiteEditing | null>(null)

/** The draft that the panels of the website editor change. */
export function useSiteEditing() {
  const editing = use(SiteEditingContext)
  if (!editing) throw new Error('The panels of the website stand in its editor')
  return editing
}

/** What a field needs to show and to change one part of an entry: `<LocalizedField label={t('Name')} {...of('name')} />`. */
export const fieldsOf =
  <Entry extends object>(entry: Entry, edit: (change: (entry: Entry) => unknown) => void) =>
  <Name extends keyof Entry>(name: Name) => ({
    value: entry[name],
    onChange: (value: Entry[Name]) => edit(entry => (entry[name] = value)),
  })

export const noWords = () => ({ en: '', fa: '' })

export const moveEarlier = (list: unknown[], at: number) => list.splice(at - 1, 0, ...list.splice(at, 1))
