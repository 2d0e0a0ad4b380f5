import { useLanguage } from '#client/core/text/useLanguage.ts'
import { QuotationChangeItem } from '#client/crm/commercial/shared/QuotationChangeItem.tsx'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { archiveNow } from '#client/crm/records/actions/archiveNow.tsx'
import { useText } from '#client/crm/records/actions/copy.ts'
import { changeNow } from '#client/crm/records/page/changeNow.ts'
import { openLeadConversion, openRecordEditor } from '#client/crm/records/shared/openRecordEditor.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaStatusReview } from '#client/ui/icons/RiridaStatusReview.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { recordStatusLabel, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'

interface RecordMenuProps {
  record: RecordOf<'CrmRecord'>
  /** In a list, where the next step has no button of its own. */
  isAlone?: boolean
}

/** What people do with a record that they may edit. */
export function RecordMenu({ record, isAlone }: RecordMenuProps) {
  const t = useText()
  const { language } = useLanguage()
  const { id, kind, status, archived_at } = record
  const { isLocked } = useFieldAccess()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More')}>
          <RiridaMore size={isAlone ? 14 : 16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {!archived_at && kind === 'QUOTE' && !isLocked('amount') && <QuotationChangeItem record={record} />}
        {!archived_at && kind !== 'QUOTE' && (
          <DropdownMenuItem onSelect={() => openRecordEditor({ record_id: id })}>
            <RiridaPencil />
            {t('Edit')}
          </DropdownMenuItem>
        )}
        {isAlone && kind === 'LEAD' && status !== 'CONVERTED' && !archived_at && !isLocked('status') && (
          <DropdownMenuItem onSelect={() => openLeadConversion({ record_id: id })}>
            <RiridaHandshake />
            {t('Convert to deal')}
          </DropdownMenuItem>
        )}
        {isAlone && kind === 'TICKET' && !archived_at && !isLocked('status') && (
          <DropdownMenuSub>
            <DropdownMenuSubTrigger>
              <RiridaStatusReview />
              {t('Change status')}
            </DropdownMenuSubTrigger>
            <DropdownMenuSubContent>
              <DropdownMenuRadioGroup
                value={status}
                onValueChange={next => void changeNow({ record_id: id, status: next as typeof status })}
              >
                {TICKET_STATUSES.map(each => (
                  <DropdownMenuRadioItem key={each} value={each}>
                    {recordStatusLabel(each, language)}
                  </DropdownMenuRadioItem>
                ))}
              </DropdownMenuRadioGroup>
            </DropdownMenuSubContent>
          </DropdownMenuSub>
        )}
        <DropdownMenuItem onSelect={() => void archiveNow(record, !archived_at)}>
          {archived_at ? <RiridaArchiveRestore /> : <RiridaArchive />}
          {archived_at ? t('Restore') : t('Archive')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
