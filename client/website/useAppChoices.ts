import { useSiteEditing } from '#client/website/siteEditing.ts'

/** The apps that have a page, for a field that names one. An app whose page is gone stays in the field that names it. */
export function useAppChoices() {
  const { content, editLang } = useSiteEditing()
  return (named: string, except?: string) => {
    const choices = content.apps
      .filter(({ slug }) => slug !== except)
      .map(({ slug, title }) => [slug, title[editLang] || slug] as const)
    return choices.some(([slug]) => slug === named) ? choices : [[named, named] as const, ...choices]
  }
}
