import { useEffect } from 'react'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { RecordActions } from '#client/crm/records/actions/RecordActions.tsx'
import { NoteComposer } from '#client/crm/records/notes/NoteComposer.tsx'
import { RecordNotes } from '#client/crm/records/notes/RecordNotes.tsx'
import { useText } from '#client/crm/records/page/copy.ts'
import { RecordFacts } from '#client/crm/records/page/RecordFacts.tsx'
import { RecordSections } from '#client/crm/records/page/RecordSections.tsx'
import { RecordTexts } from '#client/crm/records/page/RecordTexts.tsx'
import { StageRoute } from '#client/crm/records/page/StageRoute.tsx'
import { CrmPaper, MissingPaper, WaitingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { openRecordAccess } from '#client/crm/records/shared/recordPeople.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

/** A lead, a deal, a ticket or a quotation. */
export default function RecordPage({ id }: { id: string }) {
  const { known, isLoading, error, reload } = useRecord('CrmRecord', id)
  // The inbox may have read its title alone.
  const record = known?.kind && known
  const { section, open } = useCrmPage()
  // A link may name the wrong section.
  const own = record && sectionOfRecord(record.kind)
  useEffect(() => {
    if (own && own !== section) open({ section: own, record: id }, { replace: true })
  }, [own, section, id, open])

  if (record) return <OpenRecord record={record} />
  return isLoading || (known && !error) ? (
    <WaitingPaper />
  ) : (
    <MissingPaper kind="CrmRecord" id={id} error={error} reload={reload} />
  )
}

function OpenRecord({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { canEdit, canShare, canTake } = useRecordLevel(record)
  const { record: customer } = useRecord('CrmCustomer', record.customer_id)
  const customerName = useCustomerName(record.customer_id)
  const { id, kind, title, archived_at } = record
  return (
    <CrmPaper
      title={title}
      eyebrow={
        <>
          {recordKindLabel(kind, language)}
          {customer && (
            // On a phone there is no room for it: the facts name the customer just below.
            <span className="max-md:hidden">
              <span aria-hidden>· </span>
              <Link to={createPageUrl('CRM', { section: sectionOfCustomer(customer.kind), customer: customer.id })}>
                <bdi>{customerName}</bdi>
              </Link>
            </span>
          )}
        </>
      }
      meta={archived_at && <Badge variant="secondary">{t('Archived')}</Badge>}
      actions={
        <>
          {canShare && (
            <RiridaIconButton
              label={t('Individual access')}
              onClick={() => openRecordAccess({ record_id: id, mode: 'sharing' })}
            >
              <RiridaShare size={16} />
            </RiridaIconButton>
          )}
          <RecordActions record={record} />
        </>
      }
      subject={{ record_id: id }}
      notes={{
        count: record.note_count,
        field: <NoteComposer record={record} />,
        content: <RecordNotes record={record} />,
      }}
    >
      {kind === 'DEAL' && <StageRoute record={record} canEdit={canEdit} />}
      <RecordFacts record={record} customer={customer} canHandOn={canTake} canEdit={canEdit} />
      <RecordTexts record={record} />
      <RecordSections record={record} canEdit={canEdit} />
    </CrmPaper>
  )
}
