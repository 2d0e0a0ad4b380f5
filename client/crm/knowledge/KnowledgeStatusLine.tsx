/*
 * Turns a status into one line: muted text for ACTIVE and a notice for the others, where whatever
 * is not RETIRED gets the wording that asks for a review.
 */
import { useText } from '#client/crm/knowledge/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { KnowledgeStatus } from '#common/crm/knowledge/knowledgeStatus.ts'

/** Whether people can rely on guidance, in a line. */
export function KnowledgeStatusLine({ status }: { status: KnowledgeStatus }) {
  const t = useText()
  if (status === 'ACTIVE') return <p className="text-muted">{t('Current reviewed knowledge')}</p>
  return (
    <Notice>
      {status === 'RETIRED'
        ? t('Retired')
        : t('Review required; content, review expiry or document associations changed.')}
    </Notice>
  )
}
