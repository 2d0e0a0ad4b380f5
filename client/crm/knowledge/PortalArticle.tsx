/*
 * Shows the chosen article in the portal, with a button that calls choose without an id to leave
 * it. Article receives a function instead of data, so it decides when the text is read.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import { Article } from '#client/crm/knowledge/shared/Article.tsx'
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { readPortalKnowledge as read } from '#common/crm/knowledge/functions.ts'

/**
 * The import is renamed to read so that the callable version can bear the name readPortalKnowledge
 * here.
 */
const { readPortalKnowledge } = callable({ readPortalKnowledge: read })

/** What a customer reads beside the list. */
export default function PortalArticle({ place, chosen, choose }: PortalSectionProps & { chosen: string }) {
  const t = useText()
  return (
    <section className="portal-open">
      <RiridaIconButton label={t('All articles')} onClick={() => choose()}>
        <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
      <Article read={() => readPortalKnowledge({ ...place, article_id: chosen })} />
    </section>
  )
}
