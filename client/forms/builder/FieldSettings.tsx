import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { nameAmount, renameOption } from '#client/forms/builder/editForm.ts'
import { FieldConditions } from '#client/forms/builder/FieldConditions.tsx'
import { LogoSettings } from '#client/forms/builder/LogoSettings.tsx'
import { OptionsEditor } from '#client/forms/builder/OptionsEditor.tsx'
import { RegistrationNumberSettings } from '#client/office/shared/RegistrationNumberSettings.tsx'
import PeopleMenu from '#client/ui/editors/PeopleMenu.tsx'
import { RiridaAlignCenter } from '#client/ui/icons/RiridaAlignCenter.ts'
import { RiridaAlignLeft } from '#client/ui/icons/RiridaAlignLeft.ts'
import { RiridaAlignRight } from '#client/ui/icons/RiridaAlignRight.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { clampFieldWidth } from '#common/forms/formElements.ts'
import {
  canBeAmount,
  FORM_TIME_ZONES,
  type FormElement,
  type FormSchema,
  hasOptions,
  isLayoutField,
} from '#common/forms/schema.ts'

interface FieldSettingsProps {
  schema: FormSchema
  field: FormElement
  /** Begins with its name. */
  isNew?: boolean
  change: (patch: Partial<FormElement>) => void
  changeTitle: (title: string) => void
  changeSchema: (change: (schema: FormSchema) => FormSchema) => void
}

/** These show it while they are empty. */
const hasPlaceholder = new Set(['TEXT', 'TEXTAREA', 'NUMBER', 'EMAIL', 'PHONE', 'URL'])

const looks = { left: RiridaAlignLeft, center: RiridaAlignCenter, right: RiridaAlignRight }

/** All that can be set of one field. The form shows it at once. */
export function FieldSettings({ schema, field, isNew, change, changeTitle, changeSchema }: FieldSettingsProps) {
  const t = useText()
  const { type, label, width, alignment = 'left', rangeMode = 'date', timezone } = field
  const isPhone = usePhoneLayout() // where the keyboard would cover the form
  const isAnswered = !isLayoutField(type)
  const isIssued = type === 'REGISTRATION_NUMBER'
  const alignments = { left: t('Left / LTR'), center: t('Center'), right: t('Right / RTL') }
  return (
    <>
      <FormField label={type === 'TITLE' ? t('Form title') : t('Field label')}>
        <Input
          value={label}
          maxLength={500}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the button that was pressed is gone
          autoFocus={isNew && !isPhone}
          onFocus={({ target }) => isNew && target.select()}
          onChange={({ target: { value } }) => (type === 'TITLE' ? changeTitle(value) : change({ label: value }))}
        />
      </FormField>
      {hasOptions(type) && (
        <OptionsEditor
          field={field}
          onChange={options => change({ options })}
          onRename={(from, to) => changeSchema(schema => renameOption(schema, field.id, from, to))}
        />
      )}
      {type === 'LOGO' && <LogoSettings field={field} change={change} />}
      {isIssued && (
        <RegistrationNumberSettings
          kind="FormResponse"
          workspaceId={getActiveWorkspaceId()}
          value={field.registration}
          onChange={registration => change({ registration })}
        />
      )}
      {type === 'TIME' && (
        <ChoiceField
          label={t('Time zone')}
          value={timezone ?? FORM_TIME_ZONES[0]}
          onChange={timezone => change({ timezone })}
          options={FORM_TIME_ZONES.map(zone => [zone, zone.replaceAll('_', ' ')] as const)}
        />
      )}
      {type === 'RANGE' && (
        <ChoiceField
          label={t('What it takes')}
          value={rangeMode}
          onChange={rangeMode => change({ rangeMode })}
          options={[
            ['date', t('Dates')],
            ['number', t('Numbers')],
            ['time', t('Times')],
          ]}
        />
      )}
      {isAnswered && !isIssued && (
        <Switch checked={!!field.required} onCheckedChange={required => change({ required })}>
          {t('Required')}
        </Switch>
      )}
      {canBeAmount(type) && (
        <Switch
          checked={schema.settings.automationAmountField === field.id}
          onCheckedChange={isAmount => changeSchema(schema => nameAmount(schema, isAmount ? field.id : undefined))}
        >
          {t('Automations decide by this amount')}
        </Switch>
      )}
      <div className="builder-pair">
        <div>
          <div className="rd-label">{t('Field Width')}</div>
          <SegmentedControl
            size="sm"
            ariaLabel={t('Field Width')}
            value={String(clampFieldWidth(width))}
            onValueChange={width => change({ width: Number(width) })}
            options={[1, 2, 3, 4].map(columns => ({
              value: String(columns),
              label: <WidthMark columns={columns} label={t('{0} of 4', columns)} />,
            }))}
          />
        </div>
        <div>
          <div className="rd-label">{t('Alignment & direction')}</div>
          <SegmentedControl
            size="sm"
            ariaLabel={t('Alignment & direction')}
            value={alignment}
            onValueChange={alignment => change({ alignment })}
            options={(['left', 'center', 'right'] as const).map(value => ({
              value,
              icon: looks[value],
              label: <span className="sr-only">{alignments[value]}</span>,
            }))}
          />
        </div>
      </div>
      {hasPlaceholder.has(type) && (
        <FormField label={t('Placeholder')}>
          <Input value={field.placeholder} onChange={({ target }) => change({ placeholder: target.value })} />
        </FormField>
      )}
      {isAnswered && (
        <FormField label={t('Help text')}>
          <Input value={field.helpText} onChange={({ target }) => change({ helpText: target.value })} />
        </FormField>
      )}
      <FieldConditions schema={schema} field={field} changeSchema={changeSchema} />
      {isAnswered && !isIssued && <FilledInBy field={field} change={change} />}
    </>
  )
}

const WidthMark = ({ columns, label }: { columns: number; label: string }) => (
  <span className="builder-width">
    <span className="sr-only">{label}</span>
    {[1, 2, 3, 4].map(column => (
      <i key={column} data-on={column <= columns} />
    ))}
  </span>
)

/** Whoever sends the form, or a member after that. */
function FilledInBy({ field: { assigneeEmail }, change }: Pick<FieldSettingsProps, 'field' | 'change'>) {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const person = everybody.find(({ email }) => email === assigneeEmail)
  return (
    <FormField label={t('Filled in by')}>
      <PeopleMenu
        title={t('Choose people')}
        selected={assigneeEmail ? [assigneeEmail] : []}
        onToggle={(email, isChosen) => change({ assigneeEmail: isChosen ? email : undefined })}
      >
        <FieldTrigger>
          <bdi className="truncate">{person ? personName(person) : assigneeEmail || t('The sender')}</bdi>
        </FieldTrigger>
      </PeopleMenu>
    </FormField>
  )
}
