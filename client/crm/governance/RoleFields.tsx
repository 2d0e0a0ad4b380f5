import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/governance/copy.ts'
import { saveFieldPolicy } from '#client/crm/governance/data.ts'
import { useLimitedFields } from '#client/crm/governance/useLimitedFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { isOutsideType } from '#common/access/standing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { accessOf, canBeHidden, FIELD_ACTIONS, type FieldAccess } from '#common/crm/governance/fieldAccess.ts'
import { besideOf } from '#common/crm/properties/besideOf.ts'
import { type CrmField, FIELD_KINDS } from '#common/crm/records/fields.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

const nothing: Record<string, FieldAccess> = {}

/** Chooses a role, and ticks what its people may do with each field. */
export function RoleFields() {
  const t = useText()
  const { language } = useLanguage()
  const { titleOf } = useFieldWords()
  const { records, error, reload } = useRecords('Role', { sort: 'created_date', limit: 500 })
  const [roleId, setRoleId] = useState('')
  const [changed, setChanged] = useState(nothing)
  const [answered, setAnswered] = useState<RecordOf<'Role'>>()
  const write = useGovernanceWrite('FIELD_POLICY')
  // Customers are for members alone.
  const roles = records.filter(({ preset }) => !isOutsideType(preset))
  const read = roles.find(({ id }) => id === roleId)
  // What was just saved is known before the list has it.
  const isNewer = answered?.id === roleId && answered.record_revision > (read?.record_revision ?? '')
  const role = isNewer ? answered : read
  const isChanged = Object.entries(changed).some(([name, access]) => {
    const now = accessOf(role?.field_permissions, name)
    return FIELD_ACTIONS.some(action => access[action] !== now[action])
  })

  const words = { read: t('View'), write: t('Edit'), export: t('Export') }
  const { fields, ofKind } = useLimitedFields()
  const { records: objects } = useRecords('CrmObject', { limit: 200 })
  const beside = besideOf(
    fields.filter(({ own }) => own),
    objects,
    language,
  )
  const holdersOf = (field: CrmField) =>
    field.own
      ? beside(field)
      : FIELD_KINDS.filter(kind => ofKind[kind].some(({ name }) => name === field.name))
          .map(kind => (kind === 'CUSTOMER' ? t('Customer') : recordKindLabel(kind, language)))
          .join(' · ')

  if (!records.length && error) return <UnreadRecords error={error} reload={reload} />
  return (
    <form
      className="flex flex-col gap-xl"
      onSubmit={async event => {
        event.preventDefault()
        const asked = { role_id: roleId, revision: role?.record_revision, fields: changed }
        const saved = await write.run(saveFieldPolicy, asked, role?.name)
        if (!saved) return
        setAnswered(saved)
        setChanged(nothing)
      }}
    >
      <fieldset disabled={write.isLocked} className="flex flex-col gap-xl">
        <ChoiceField
          className="max-w-[320px]"
          label={t('Workspace role')}
          placeholder={t('Choose a role')}
          value={roleId}
          onChange={id => {
            setRoleId(id)
            setChanged(nothing)
          }}
          options={roles.map(({ id, name }) => [id, localizedRoleName(name, language)] as const)}
        />
        {role && (
          <Table mobileLayout="table">
            <TableHeader>
              <TableRow>
                <TableHead>{t('Field')}</TableHead>
                {FIELD_ACTIONS.map(action => (
                  <TableHead key={action}>{words[action]}</TableHead>
                ))}
              </TableRow>
            </TableHeader>
            <TableBody>
              {fields.map(field => {
                const { name } = field
                const access = changed[name] ?? accessOf(role.field_permissions, name)
                const isFixed = !canBeHidden(name)
                return (
                  <TableRow key={name}>
                    <TableCell>
                      <b className="block font-medium">{titleOf(field)}</b>
                      <small className="text-muted">{holdersOf(field)}</small>
                    </TableCell>
                    {FIELD_ACTIONS.map(action => (
                      <TableCell key={action}>
                        <Checkbox
                          aria-label={`${titleOf(field)}: ${words[action]}`}
                          data-tooltip={action === 'read' && isFixed ? t('Everybody sees this field.') : undefined}
                          checked={access[action]}
                          disabled={action === 'read' ? isFixed : !access.read}
                          onCheckedChange={isAllowed =>
                            setChanged(now => ({
                              ...now,
                              // What somebody does not see, they neither change nor export.
                              [name]:
                                action === 'read' && !isAllowed
                                  ? { read: false, write: false, export: false }
                                  : { ...access, [action]: isAllowed },
                            }))
                          }
                        />
                      </TableCell>
                    ))}
                  </TableRow>
                )
              })}
            </TableBody>
          </Table>
        )}
      </fieldset>
      <GovernanceStatus write={write} />
      {!write.request.open && (
        <div className="flex justify-end">
          <Button busy={write.request.isSending} disabled={!isChanged}>
            {t('Save field access')}
          </Button>
        </div>
      )}
    </form>
  )
}
