import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useClosedFields } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/governance/copy.ts'
import { RoleFields } from '#client/crm/governance/RoleFields.tsx'
import { useLimitedFields } from '#client/crm/governance/useLimitedFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** What each role may do with the fields of customers and records. Whoever may not change that sees what holds for them. */
export default function CrmFieldPolicy() {
  const t = useText()
  const mayChange = useCrmGate().access?.capabilities.limitRoles
  return (
    <AppPage>
      <CrmPageHeader
        title={t('Field access')}
        description={t('Use existing workspace roles to control viewing, editing and exporting independently.')}
      />
      {mayChange ? <RoleFields /> : <OwnFields />}
    </AppPage>
  )
}

function OwnFields() {
  const t = useText()
  const { titleOf } = useFieldWords()
  const closed = useClosedFields()
  const { fields } = useLimitedFields()
  return (
    <ul className="flex flex-col gap-sm">
      {fields.map(field => (
        <li key={field.name}>
          {titleOf(field)}:{' '}
          <span className="text-muted">{closed?.read.includes(field.name) ? t('Restricted') : t('Readable')}</span>
        </li>
      ))}
    </ul>
  )
}
