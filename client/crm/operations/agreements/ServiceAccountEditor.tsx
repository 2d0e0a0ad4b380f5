import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { createServiceAccount } from '#client/crm/operations/agreements/data.ts'
import { EvidenceField } from '#client/crm/operations/agreements/EvidenceField.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { ServiceAccountKind } from '#common/crm/operations/agreements/records.ts'

interface ServiceAccountEditorProps {
  customer_id?: string
  onSaved?: (id: string) => void
  onClose: () => void
}

/** Names what a customer has of the business. What is promised with it is published then. */
export default function ServiceAccountEditor({ customer_id = '', onSaved, onClose }: ServiceAccountEditorProps) {
  const t = useText()
  const draft = useCrmDraft(
    'SERVICE_AGREEMENT',
    { name: '', kind: 'SERVICE' as ServiceAccountKind, reference: '', customer_id, product_id: '', evidence: '' },
    `CREATE ${customer_id}`,
  )
  const { fields, update, request } = draft
  const [name, evidence] = [fields.name.trim(), fields.evidence.trim()]
  async function save() {
    const { id } = await request.send(createServiceAccount, { ...fields, name, evidence }, name)
    onSaved?.(id)
  }
  return (
    <DraftDialog
      title={t('New service account')}
      description={t('Only you see it until you add colleagues.')}
      saveLabel={t('Add service account')}
      canSave={!!name && !!fields.customer_id && !!fields.product_id}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={200} value={fields.name} onChange={event => update('name', event.target.value)} />
      </FormField>
      <CustomerField value={fields.customer_id} onChange={id => update('customer_id', id)} />
      <ProductField value={fields.product_id} onChange={id => update('product_id', id)} />
      <FormField label={t('Business reference')} hint={t('Such as the number of the contract')}>
        <Input
          dir="auto"
          maxLength={100}
          value={fields.reference}
          onChange={event => update('reference', event.target.value)}
        />
      </FormField>
      <Checkbox
        checked={fields.kind === 'EXTERNAL'}
        onCheckedChange={isPanel => update('kind', isPanel ? 'EXTERNAL' : 'SERVICE')}
      >
        {t('It is for an SMS panel of the customer’s own')}
      </Checkbox>
      <EvidenceField value={fields.evidence} onChange={text => update('evidence', text)} />
    </DraftDialog>
  )
}

function ProductField({ value, onChange }: { value: string; onChange: (id: string) => void }) {
  const t = useText()
  const { text, isOpen, close, select } = useFinding()
  const { known: chosen } = useRecord('CrmProduct', value)
  const found = useRecords(
    'CrmProduct',
    isOpen ? { query: { archived: false }, text, sort: 'name', projection: 'row', limit: 20 } : null,
  )
  return (
    <FoundSelect
      {...select}
      from={found}
      label={t('Existing product or service')}
      chosen={chosen?.name ?? (value ? '…' : undefined)}
      placeholder={t('Choose a product or service')}
      words={{
        search: t('Find product or service'),
        none: text
          ? t('No products or services match this search.')
          : t('There is no product or service yet. An admin adds them under “Products and services”.'),
      }}
    >
      <CommandGroup>
        {found.records.map(({ id, name }) => (
          <CommandItem
            key={id}
            value={id}
            onSelect={() => {
              close()
              onChange(id)
            }}
          >
            <bdi className="truncate">{name}</bdi>
          </CommandItem>
        ))}
      </CommandGroup>
    </FoundSelect>
  )
}
