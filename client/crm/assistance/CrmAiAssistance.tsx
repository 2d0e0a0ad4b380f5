/*
 * Lets people pick a CRM record and hands it to the panel that asks the model about it. Those
 * whose access lacks the assist capability get a notice in place of the picker. The page itself
 * holds only the id of the chosen record.
 */
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AssistanceRequestPanel } from '#client/crm/assistance/AssistanceRequestPanel.tsx'
import { useText } from '#client/crm/assistance/copy.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** A model helps with one record: people choose what it reads, and what they make of its answer. */
export default function CrmAiAssistance() {
  const t = useText()
  const { language } = useLanguage()
  // Access can still be missing at first. The notice waits for it, so people who have the
  // capability do not see a refusal flash by.
  const { access } = useCrmGate()
  const [id, setId] = useState('')
  // The panel is keyed by the record, so picking another one starts it afresh. Otherwise the
  // ticked sources and the last answer would carry over to the new record.
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('ai-assistance'))}
        description={t(
          'Select current original sources, review the processing scope and then review the suggestion. Applying an action is a separate native step.',
        )}
      />
      {access && !access.capabilities.assist ? (
        <Notice>
          {t(
            'This needs a model on the server, and your permission to export data. All other work goes on without it.',
          )}
        </Notice>
      ) : (
        <div className="grid gap-lg">
          <CrmRecordPicker value={id} onChange={setId}>
            {record => <AssistanceRequestPanel key={record.id} record={record} />}
          </CrmRecordPicker>
        </div>
      )}
    </AppPage>
  )
}
