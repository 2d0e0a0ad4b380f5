import '#client/automations/shared/Words.css'
import { useText } from '#client/automations/shared/copy.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import type { PersonFields } from '#client/ui/people/personProfile.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { directionOf } from '#common/core/text/language.ts'
import { isEmailAddress } from '#common/people/memberEmails.ts'

interface AutomationPeoplePickerProps<Chosen extends string | readonly string[]> {
  members: readonly PersonFields[]
  /** One address, or a list where several people can be chosen. */
  value: Chosen
  onChange: (value: Chosen extends string ? string : string[]) => void
  label: string
  /** Stands there while nobody is chosen. */
  emptyLabel?: string
  disabled?: boolean
  /** Nobody has to be chosen. */
  isOptional?: boolean
  /** Addresses can be typed that are not in the workspace. */
  canBeOutside?: boolean
  /** `word` reads on in a sentence. */
  look?: 'field' | 'word' | 'fact'
}

/** One person, or several. */
export function AutomationPeoplePicker<Chosen extends string | readonly string[]>(
  props: AutomationPeoplePickerProps<Chosen>,
) {
  const { members, value, label, emptyLabel, disabled, isOptional, canBeOutside, look = 'field' } = props
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const change = props.onChange as (value: string | string[]) => void
  const several = typeof value === 'string' ? undefined : (value as readonly string[])
  const chosen: readonly string[] = several ?? [value as string].filter(Boolean)
  function toggle(email: string, isSelected: boolean) {
    if (!several) change(isSelected ? email : '')
    else change(isSelected ? [...new Set([...several, email])] : several.filter(other => other !== email))
  }
  const offerAddress = (search: string) => {
    const address = search.trim()
    return isEmailAddress(address) ? { label: address, choose: () => toggle(normalizeEmail(address), true) } : undefined
  }
  return (
    <PeopleMultiPicker
      ariaLabel={[label, ...chosen].join(' · ')}
      members={members}
      selectionMode={several ? 'multiple' : 'single'}
      selectedEmails={chosen}
      onToggle={toggle}
      offerFor={canBeOutside ? offerAddress : undefined}
      onClear={() => change(several ? [] : '')}
      currentUserEmail={user?.email}
      disabled={disabled}
      showSelectedNames
      clearInMenu
      deferSearchOnTouch
      fitTrigger={look === 'field'}
      className={classNames(look !== 'field' && `automation-people--${look}`, isOptional && 'is-optional')}
      dir={directionOf(language)}
      emptyLabel={emptyLabel ?? label}
      secondaryLabel={t('Members')}
      selectedLabel={t('Selected')}
      searchPlaceholder={t('Search name or email...')}
      noMatchesLabel={t('No matching people')}
      addLabel={t('Add')}
      removeLabel={t('Remove')}
      clearLabel={t('Clear selection')}
      meLabel={t('Me')}
    />
  )
}
