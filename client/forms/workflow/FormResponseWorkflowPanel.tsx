import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { useReferralPurposes } from '#client/forms/workflow/useReferralPurposes.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import type { PersonFields } from '#client/ui/people/personProfile.ts'
import type { FormOfficeSettings } from '#common/forms/workflow/functions.ts'
import type { ReferralRouting } from '#common/forms/workflow/referrals.ts'
import { unitDisplayName } from '#common/office/units.ts'

interface FormResponseWorkflowPanelProps {
  value: ReferralRouting
  onChange: (value: ReferralRouting) => void
  office?: FormOfficeSettings
  people: readonly PersonFields[]
  currentUserEmail?: string
}

/** To whom responses are referred, what for, and until when. */
export function FormResponseWorkflowPanel(props: FormResponseWorkflowPanelProps) {
  const { value, onChange, office, people, currentUserEmail } = props
  const t = useText()
  const { language } = useLanguage()
  const purposes = useReferralPurposes()
  const change = (part: Partial<ReferralRouting>) => onChange({ ...value, ...part })
  const { recipients, purpose } = value

  const nobody = (label: string) => ['NONE', t('{0}: None', label)] as const
  return (
    <>
      <div>
        <span className="rd-label">{t('Recipients')}</span>
        <PeopleMultiPicker
          fitTrigger
          showSelectedNames
          members={people}
          currentUserEmail={currentUserEmail}
          selectedEmails={recipients}
          onToggle={(email, isSelected) =>
            change({ recipients: [...recipients.filter(each => each !== email), ...(isSelected ? [email] : [])] })
          }
          onClear={emails => change({ recipients: recipients.filter(email => !emails.includes(email)) })}
          ariaLabel={t('Recipients')}
          selectedLabel={t('Recipients')}
          emptyLabel={t('Select people')}
          searchPlaceholder={t('Search name or email…')}
          noMatchesLabel={t('No matching people')}
          addLabel={t('Add person')}
          removeLabel={t('Remove person')}
        />
      </div>
      <div className="grid gap-lg md:grid-cols-2">
        <ChoiceField
          label={t('Position')}
          value={value.position}
          onChange={position => change({ position })}
          options={[nobody(t('Position')), ...(office?.positions ?? []).map(each => [each.id, each.title] as const)]}
        />
        <ChoiceField
          label={t('Department head')}
          value={value.unit}
          onChange={unit => change({ unit })}
          options={[
            nobody(t('Department head')),
            ...(office?.units ?? []).map(each => [each.id, unitDisplayName(each, language)] as const),
          ]}
        />
      </div>
      <ChoiceField
        label={t('Referral purpose')}
        value={purpose}
        onChange={purpose => change({ purpose })}
        options={purposes}
      />
      {purpose === 'INFORMATION' ? (
        <ChoiceField
          label={t('Copy access')}
          value={value.copy_scope}
          onChange={copy_scope => change({ copy_scope })}
          options={[
            ['FULL', t('Full document copy')],
            ['SUMMARY', t('Subject and reference only')],
          ]}
        />
      ) : (
        <Checkbox checked={value.can_forward} onCheckedChange={can_forward => change({ can_forward })}>
          {t('Allow onward referral')}
        </Checkbox>
      )}
      <DayField label={t('Due date')} value={value.due} onChange={due => change({ due })} />
    </>
  )
}
