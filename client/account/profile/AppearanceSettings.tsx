import '#client/ui/pickers/swatches.css'
import { useId } from 'react'
import { useText } from '#client/account/profile/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaBranding } from '#client/ui/icons/RiridaBranding.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useTheme } from '#client/ui/theme/ThemeProvider.tsx'
import { languageNames } from '#common/core/text/language.ts'

/** How the application speaks and looks. Every choice shows at once, and comes along to the person's other devices. */
export default function AppearanceSettings() {
  const t = useText()
  const { language, setLanguage, languageSaveState, retryLanguageSave } = useLanguage()
  const theme = useTheme()
  const modes = { system: t('Like the device'), light: t('Light'), dark: t('Dark') }
  const sizes: Record<string, string> = {
    small: t('Small'),
    normal: t('Normal'),
    large: t('Large'),
    larger: t('Larger'),
    largest: t('Largest'),
  }
  const colors: Record<string, string> = {
    ririda: 'Ririda',
    default: t('Neutral'),
    ember: t('Ember'),
    gray: t('Gray'),
    indigo: t('Indigo'),
    blue: t('Blue'),
    pink: t('Pink'),
    violet: t('Violet'),
    orange: t('Orange'),
    teal: t('Teal'),
    emerald: t('Emerald'),
    red: t('Red'),
    green: t('Green'),
    yellow: t('Yellow'),
  }
  const isUnsaved = languageSaveState === 'error' || theme.preferenceSaveState === 'error'
  const retry = () => {
    if (languageSaveState === 'error') retryLanguageSave()
    if (theme.preferenceSaveState === 'error') theme.retryPreferenceSave()
  }

  return (
    <SettingsPanel
      icon={RiridaBranding}
      title={t('Language and look')}
      description={t('Your choices apply at once, on all your devices.')}
      bodyClassName="grid gap-lg md:grid-cols-2"
    >
      <Choices label={t('Language')} value={language} options={languageNames} onChoose={setLanguage} />
      <Choices label={t('Light or dark')} value={theme.themeMode} options={modes} onChoose={theme.setThemeMode} />
      <Choices label={t('Text size')} value={theme.fontScale} options={sizes} onChoose={theme.setFontScale} />
      <Swatches
        className="md:col-start-1"
        label={t('Accent color')}
        value={theme.colorScheme}
        options={theme.colorSchemeOptions}
        names={colors}
        onChoose={theme.setColorScheme}
      />
      <Swatches
        label={t('Color of unread numbers')}
        value={theme.unreadChipColor}
        options={theme.unreadChipColorOptions}
        names={colors}
        onChoose={theme.setUnreadChipColor}
      />
      {isUnsaved && (
        <Notice className="md:col-span-2" onRetry={retry}>
          {t('Your choice holds on this device, but could not be saved with your account.')}
        </Notice>
      )}
    </SettingsPanel>
  )
}

interface ChoicesProps {
  label: string
  value: string
  options: Record<string, string>
  onChoose: (value: string) => void
}

function Choices({ label, value, options, onChoose }: ChoicesProps) {
  return (
    <FormField label={label}>
      <Select value={value} onValueChange={onChoose}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {Object.entries(options).map(([key, name]) => (
            <SelectItem key={key} value={key}>
              {name}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}

interface SwatchesProps extends Omit<ChoicesProps, 'options'> {
  className?: string
  options: { key: string; color: string }[]
  names: Record<string, string>
}

function Swatches({ label, value, options, names, onChoose, className }: SwatchesProps) {
  const id = useId()
  return (
    <div role="radiogroup" aria-labelledby={id} className={className}>
      <div id={id} className="rd-label">
        {label}
      </div>
      <div className="flex flex-wrap gap-sm">
        {options.map(({ key, color }) => (
          <label key={key} data-tooltip={names[key]} className="color-swatch" style={{ background: color }}>
            <input
              type="radio"
              name={id}
              aria-label={names[key]}
              checked={key === value}
              onChange={() => onChoose(key)}
            />
            <CheckGlyph />
          </label>
        ))}
      </div>
    </div>
  )
}
