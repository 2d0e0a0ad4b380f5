import { archiveNow } from '#client/crm/records/actions/archiveNow.tsx'
import { useText } from '#client/crm/records/actions/copy.ts'
import { openLeadConversion, openRecordEditor } from '#client/crm/records/shared/openRecordEditor.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface RecordMenuProps {
  record: RecordOf<'CrmRecord'>
  /** In a list, where the next step of a lead has no button of its own. */
  isAlone?: boolean
}

/** What people do with a record that they may edit. */
export function RecordMenu({ record, isAlone }: RecordMenuProps) {
  const t = useText()
  const { id, kind, status, archived_at } = record
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More')}>
          <RiridaMore size={isAlone ? 14 : 16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {kind !== 'QUOTE' && !archived_at && (
          <DropdownMenuItem onSelect={() => openRecordEditor({ record_id: id })}>
            <RiridaPencil />
            {t('Edit')}
          </DropdownMenuItem>
        )}
        {isAlone && kind === 'LEAD' && status !== 'CONVERTED' && !archived_at && (
          <DropdownMenuItem onSelect={() => openLeadConversion({ record_id: id })}>
            <RiridaHandshake />
            {t('Convert to deal')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={() => void archiveNow(record, !archived_at)}>
          {archived_at ? <RiridaArchiveRestore /> : <RiridaArchive />}
          {archived_at ? t('Restore') : t('Archive')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
