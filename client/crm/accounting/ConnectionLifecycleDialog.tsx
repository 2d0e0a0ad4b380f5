import { useState } from 'react'
import { useText } from '#client/crm/accounting/copy.ts'
import { connectionLifecycle, reviewConnection } from '#client/crm/accounting/data.ts'
import { ReviewedDialog } from '#client/crm/accounting/ReviewedDialog.tsx'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { CONNECTION_MODES } from '#common/crm/accounting/records.ts'

interface ConnectionLifecycleDialogProps {
  connection: RecordOf<'CrmAccountingConnection'>
  onClose: () => void
}

/** How a connection hears of something, and whether it still does. */
export default function ConnectionLifecycleDialog({ connection, onClose }: ConnectionLifecycleDialogProps) {
  const t = useText()
  const { modes } = useAccountingWords()
  const { id: connection_id, name } = connection
  const [{ disconnected, mode }, setFields] = useState(connection)
  const offered = CONNECTION_MODES.filter(each => each !== 'ODOO18' || !!connection.profileId)
  return (
    <ReviewedDialog
      title={t('Review connection mode and availability')}
      description={t(
        'Mode and availability changes keep the same original reference store. Associations require renewed review after a source lifetime change.',
      )}
      reviewLabel={t('Review complete connection change')}
      name={name}
      asked={{ connection_id, disconnected, mode }}
      read={reviewConnection}
      change={connectionLifecycle}
      draw={({ accounts }) => (
        <>
          <p>{t('This changes local connection policy only. No invoice or provider operation is submitted.')}</p>
          {accounts > 0 && disconnected && <p>{t('Customer accounts that stay visible: {0}', accounts)}</p>}
        </>
      )}
      onClose={onClose}
    >
      <p className="font-medium">
        <bdi>{name}</bdi>
      </p>
      <ChoiceField
        label={t('Connection mode')}
        value={mode}
        onChange={next => setFields({ ...connection, disconnected, mode: next })}
        options={offered.map(each => [each, modes[each]] as const)}
      />
      <Checkbox
        checked={disconnected}
        onCheckedChange={isOff => setFields({ ...connection, mode, disconnected: isOff })}
      >
        {t('Deactivate new imports and associations; retain readable history')}
      </Checkbox>
    </ReviewedDialog>
  )
}
