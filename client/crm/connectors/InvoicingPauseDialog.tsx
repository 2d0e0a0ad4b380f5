import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/connectors/copy.ts'
import { switchInvoicing } from '#client/crm/connectors/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { Connector } from '#common/crm/connectors/connectors.ts'

interface InvoicingPauseDialogProps {
  connector: Connector
  onClose: () => void
}

/** Stops drafts of invoices, or lets them leave again. */
export default function InvoicingPauseDialog({ connector, onClose }: InvoicingPauseDialogProps) {
  const t = useText()
  const { id: connection_id, name } = connector
  const { record } = useRecord('CrmAccountingConnection', connection_id)
  const [enabled, setEnabled] = useState(!!connector.enabled)
  const request = useRequest('ACCOUNTING')
  return (
    <FormDialog
      title={t('Review sending pause')}
      description={t('While “{0}” is paused, drafts of invoices wait here. What has left already goes on.', name)}
      saveLabel={t('Save')}
      canSave={!!record}
      request={request}
      save={() => request.send(switchInvoicing, { connection_id, revision: record!.record_revision, enabled }, name)}
      onClose={onClose}
    >
      <Checkbox checked={enabled} onCheckedChange={setEnabled}>
        {t('Drafts of invoices leave for Odoo')}
      </Checkbox>
    </FormDialog>
  )
}
