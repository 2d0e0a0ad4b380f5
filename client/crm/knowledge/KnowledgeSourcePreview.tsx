/*
 * Renders a loaded document: its title and text, its revision, whether it is private, and a link
 * to the original in Docs. Title and text come from the source, whereas status, expiry, queues and
 * units come from the guidance and are left out when there is none. The component loads no
 * document itself, so callers render it once they hold the source.
 */
import '#client/crm/knowledge/knowledge.css'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { KnowledgeStatusLine } from '#client/crm/knowledge/KnowledgeStatusLine.tsx'
import { useKnowledgeScope } from '#client/crm/knowledge/useKnowledgeScope.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { utcDayOf } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { KnowledgeSource } from '#common/crm/knowledge/functions.ts'
import { knowledgeStatus } from '#common/crm/knowledge/knowledgeStatus.ts'

interface KnowledgeSourcePreviewProps {
  doc_id: string
  source: KnowledgeSource
  /** Missing of a document that nobody has registered yet. */
  guidance?: RecordOf<'CrmKnowledge'>
}

/** What a document says, for whom it is, and until when its review counts. */
export function KnowledgeSourcePreview({ doc_id, source, guidance }: KnowledgeSourcePreviewProps) {
  const t = useText()
  const format = useCrmFormatters()
  const { title, text, isTruncated, isPrivate, doc_revision } = source
  // The minute count times 60,000 gives milliseconds, so minute 1 becomes
  // 1970-01-01T00:01:00.000Z. Taking the time from the clock hook lets the status be judged anew
  // as minutes pass, not just when the props change.
  const now = new Date(useMinute() * 60_000).toISOString()
  return (
    <section className="knowledge-source">
      <article>
        <h3 dir="auto">{title}</h3>
        <p dir="auto">{text || <span className="text-muted">{t('This document has no previewable text.')}</span>}</p>
      </article>
      {isTruncated && <Notice>{t('This preview is shortened. Read the complete document in Docs.')}</Notice>}
      {guidance && <KnowledgeStatusLine status={knowledgeStatus(guidance, now)} />}
      <p className="text-muted">
        {t('Document revision')}: {format.count(doc_revision)}
        {guidance && (
          <>
            {' · '}
            {t('Review until')} <CrmTime dateOnly value={utcDayOf(guidance.expires_at)} />
          </>
        )}
        {isPrivate && <> · {t('private Doc')}</>}
      </p>
      {guidance && <Scope guidance={guidance} />}
      <Button variant="link" className="self-start" asChild>
        <Link to={createPageUrl('Docs', { doc: doc_id })}>{t('Open original in Docs')}</Link>
      </Button>
    </section>
  )
}

/**
 * Gives up to two lines, queue names first and unit names second. An empty list yields false,
 * which React draws as nothing. The index can serve as key because the outer array has two places
 * in a fixed order.
 */
function Scope({ guidance }: { guidance: RecordOf<'CrmKnowledge'> }) {
  const { queueNames, unitNames } = useKnowledgeScope()
  return [queueNames(guidance.queue_ids), unitNames(guidance.unit_ids)].map(
    (names, at) =>
      names.length > 0 && (
        <p key={at} dir="auto" className="text-muted">
          {names.join(' · ')}
        </p>
      ),
  )
}
