/*
 * Renders the search box for articles as a controlled input. It keeps no state: up to 120
 * characters go straight to `setTyped`, while trimming and settling happen in `useArticles`.
 */
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import type { useArticles } from '#client/crm/knowledge/shared/useArticles.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'

/** Where somebody outside looks for an article. */
export function ArticleSearchField({ typed, setTyped }: Pick<ReturnType<typeof useArticles>, 'typed' | 'setTyped'>) {
  const t = useText()
  return (
    <RiridaSearchInput
      aria-label={t('Search articles')}
      placeholder={t('Search articles')}
      maxLength={120}
      value={typed}
      onChange={event => setTyped(event.target.value)}
    />
  )
}
