import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { associateStoreBuyer } from '#client/crm/market/commerce/data.ts'
import { useText } from '#client/crm/market/copy.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface StoreBuyerDialogProps {
  connection_id: string
  /** By what the shop knows them. */
  buyer_id?: string
  onClose: () => void
}

const isBuyer = (text: string) => /^[1-9]\d{0,19}$/.test(text)

/** Says which customer of ours somebody is in a shop, or corrects that. */
export default function StoreBuyerDialog({ connection_id, buyer_id = '', onClose }: StoreBuyerDialogProps) {
  const t = useText()
  const request = useRequest('COMMERCE_ASSOCIATION', connection_id)
  const [typed, setTyped] = useState(buyer_id)
  const [chosen, setChosen] = useState<string>()
  const buyer = typed.trim()
  const query = { connection_id, buyer_id: buyer }
  const { records, isLoading, error } = useRecords('CrmStoreBuyer', isBuyer(buyer) ? { query, limit: 1 } : null)
  const known = records[0]
  const customer_id = chosen ?? known?.customer_id ?? ''
  const [isReviewed, tick] = useReviewTick(buyer, customer_id)
  return (
    <FormDialog
      title={t('Associate an original store buyer')}
      description={t(
        'Guest ID zero is never automatically associated. Existing associations require their original revision.',
      )}
      saveLabel={t('Save')}
      canSave={
        isReviewed && isBuyer(buyer) && !!customer_id && customer_id !== known?.customer_id && !isLoading && !error
      }
      save={() => request.send(associateStoreBuyer, { ...query, customer_id, revision: known?.record_revision }, buyer)}
      request={request}
      onClose={onClose}
    >
      <FormField
        label={t('Exact registered store customer ID')}
        error={buyer && !isBuyer(buyer) ? t('A shop knows its customers by a number.') : undefined}
      >
        <Input
          dir="ltr"
          inputMode="numeric"
          maxLength={20}
          value={typed}
          onChange={event => {
            setTyped(event.target.value)
            setChosen(undefined)
          }}
        />
      </FormField>
      <CustomerField label={t('Existing native customer')} value={customer_id} onChange={setChosen} />
      {tick}
    </FormDialog>
  )
}
