import { useState } from 'react'
import { EventRules } from '#client/automations/shared/EventRules.tsx'
import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { useText } from '#client/crm/sequences/copy.ts'
import SequenceEnrollmentPanel from '#client/crm/sequences/SequenceEnrollmentPanel.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

const isSequence = ({ event }: AutomationRuleItem) => event === 'crm.lead.enrolled'

/** What follows step by step for leads that somebody enrols, and the way to enrol one. */
export default function CrmSalesSequences() {
  const t = useText()
  const { language } = useLanguage()
  const workspaceId = useActiveWorkspaceId()
  const mayWrite = useCrmGate().access?.capabilities.automate
  const [leadId, setLeadId] = useState('')
  const write = () =>
    openRuleEditor({
      workspaceId,
      start: {
        trigger_json: { eventType: 'crm.lead.enrolled', filtersJson: {} },
        actions_json: [{ type: 'create_task', params: {} }],
      },
    })
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('sales-sequences'))}
        description={t(
          'Review each original Lead before enrolling. Replies, conversion, disqualification, pause and changed consent stop the remaining steps.',
        )}
        actions={
          mayWrite && (
            <Button onClick={write}>
              <RiridaPlus size={16} />
              {t('New sequence')}
            </Button>
          )
        }
      />
      {mayWrite && (
        <EventRules
          workspaceId={workspaceId}
          isShown={isSequence}
          empty={
            <AppEmptyState
              title={t('No sequences yet')}
              description={t('A sequence follows up a lead step by step, with tasks, emails and text messages.')}
            />
          }
        />
      )}
      <section className="flex max-w-[640px] flex-col gap-lg">
        <CrmRecordPicker
          kinds={['LEAD']}
          value={leadId}
          onChange={setLeadId}
          recordLabel={t('Original Lead')}
          searchLabel={t('Search original Leads')}
          placeholder={t('Choose a Lead')}
        >
          {lead => <Enrollment key={lead.id} record={lead} />}
        </CrmRecordPicker>
      </section>
    </AppPage>
  )
}

function Enrollment({ record }: { record: RecordOf<'CrmRecord'> }) {
  return <SequenceEnrollmentPanel record={record} canEdit={useRecordLevel(record).canEdit} />
}
