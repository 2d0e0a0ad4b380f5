import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/intake/copy.ts'
import { readFormIntake } from '#client/crm/intake/data.ts'
import { openFormIntake } from '#client/crm/intake/openFormIntake.ts'
import ResponseAnswers from '#client/forms/shared/ResponseAnswers.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAsideKeys } from '#client/ui/kit/useAsideKeys.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

/** What somebody has answered, and where that has gone. */
export function FormIntakeDetail({ response_id, onClose }: { response_id: string; onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const followKeys = useAsideKeys(onClose)
  const { answer, error, reload } = useAnswer(
    () => readFormIntake({ response_id, language, __fresh: true }),
    ({ entity, id }) => entity === 'CrmFormIntake' || (entity === 'FormResponse' && id === response_id),
    `${response_id} ${language}`,
  )
  const record = answer?.connected?.record
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it from wherever the keyboard is
    <aside className="crm-split-aside" aria-label={t('Original response')} onKeyDown={followKeys}>
      <header>
        <h2>{t('Original response')}</h2>
        <Link className="rd-button rd-button--ghost" to={createPageUrl('FormResponseViewer', { response_id })}>
          {t('Open original in Forms')}
        </Link>
        <RiridaIconButton label={t('Close')} onClick={onClose}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      <ErrorNotice error={error} onRetry={reload} />
      {answer?.connected ? (
        <Notice
          tone="success"
          action={
            record && (
              <Link to={createPageUrl('CRM', { section: sectionOfRecord(record.kind), record: record.id })}>
                <bdi>{record.title}</bdi>
              </Link>
            )
          }
        >
          {t('This response was already reviewed and connected.')}
        </Notice>
      ) : (
        answer && (
          <Button className="self-start" onClick={() => openFormIntake({ response_id, intake: answer })}>
            {t('Review customer and case connection')}
          </Button>
        )
      )}
      <ResponseAnswers
        responseId={response_id}
        missing={<Notice>{t('This response is gone, or no longer for you.')}</Notice>}
      />
    </aside>
  )
}
