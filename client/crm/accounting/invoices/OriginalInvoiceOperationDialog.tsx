import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/accounting/invoices/copy.ts'
import { cancelInvoice, invoiceStatus, reconcileInvoice } from '#client/crm/accounting/invoices/data.ts'
import { useOperationWords } from '#client/crm/accounting/shared/useOperationWords.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'

interface OriginalInvoiceOperationDialogProps {
  invoice_id: string
  onClose: () => void
}

/** How a draft of an invoice stands, and what became of one without an answer. It is never sent again. */
export default function OriginalInvoiceOperationDialog({ invoice_id, onClose }: OriginalInvoiceOperationDialogProps) {
  const t = useText()
  const nameOf = useOperationWords()
  const { answer, error, reload, refresh } = useAnswer(() => invoiceStatus({ invoice_id, __fresh: true }))
  const request = useRequest('ACCOUNTING')
  const { state = '', code } = answer ?? {}
  const isOnItsWay = state === 'UNKNOWN' || state === 'SUBMITTING'
  async function resolve() {
    if (isOnItsWay) await reconcileInvoice({ invoice_id })
    else if (state === 'QUEUED') await request.send(cancelInvoice, { invoice_id })
    refresh()
    return false
  }
  return (
    <FormDialog
      title={t('Original invoice operation')}
      description={t('Read-only original lookup confirms an ambiguous result. Submission is never repeated.')}
      saveLabel={
        isOnItsWay
          ? t('Read original provider result')
          : state === 'QUEUED'
            ? t('Cancel before submission')
            : t('Refresh original status')
      }
      canSave={!!answer}
      request={request}
      save={resolve}
      closeLabel={t('Close')}
      onClose={onClose}
    >
      <ErrorNotice error={error} onRetry={reload} />
      {answer && (
        <p>
          {nameOf(state)}
          {code && (
            <>
              {' · '}
              <bdi>{code}</bdi>
            </>
          )}
        </p>
      )}
    </FormDialog>
  )
}
