import { useText } from '#client/crm/records/list/copy.ts'
import type { RecordLayout } from '#common/crm/records/list/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** In which ways records of a kind can show, with their names. Only deals go through stages, in columns beside each other. */
export function useLayouts(kind: CrmRecordKind) {
  const t = useText()
  const layouts: [RecordLayout, string][] = [
    ['LIST', t('List')],
    ['CARDS', t('Cards')],
  ]
  if (kind === 'DEAL') layouts.push(['BOARD', t('Board')])
  return layouts
}
