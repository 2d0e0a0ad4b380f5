import { useState } from 'react'
import { useText } from '#client/focus/copy.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { FOCUS_TEMPLATE_ICONS } from '#common/focus/focusRules.ts'
import type { FocusProfile } from '#common/focus/focusState.ts'

const names = {
  RiridaMoon: 'Moon',
  RiridaTarget: 'Target',
  RiridaBriefcase: 'Briefcase',
  RiridaBook: 'Book',
  RiridaHeadphones: 'Headphones',
  RiridaCoffee: 'Coffee',
  RiridaCode: 'Code',
  RiridaLightbulb: 'Lightbulb',
} as const

interface FocusProfileOfferProps {
  /** Says how long it is quiet now. */
  until: string
  save: (profile: Pick<FocusProfile, 'id' | 'name' | 'icon'>) => Promise<unknown>
  onClose: () => void
}

/** It is quiet already. Whoever wants the same again can give it a name. */
export function FocusProfileOffer({ until, save, onClose }: FocusProfileOfferProps) {
  const t = useText()
  const [name, setName] = useState('')
  const [icon, setIcon] = useState<(typeof FOCUS_TEMPLATE_ICONS)[number]>('RiridaMoon')
  const [id] = useState(() => crypto.randomUUID())
  return (
    <FormDialog
      title={until}
      description={t('Keep these choices under a name, to begin with them the next time.')}
      saveLabel={t('Keep as profile')}
      canSave={!!name.trim()}
      save={() => save({ id, name: name.trim(), icon })}
      closeLabel={t('Not now')}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={({ target }) => setName(target.value)} />
      </FormField>
      <fieldset aria-label={t('Icon')} className="flex flex-wrap gap-xs">
        {FOCUS_TEMPLATE_ICONS.map(each => (
          <RiridaIconButton
            key={each}
            label={t(names[each])}
            aria-pressed={each === icon}
            onClick={() => setIcon(each)}
          >
            <NamedIcon name={each} size={18} />
          </RiridaIconButton>
        ))}
      </fieldset>
    </FormDialog>
  )
}
