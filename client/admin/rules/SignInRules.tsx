import { useText } from '#client/admin/rules/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SettingsCheckboxRow } from '#client/ui/settings/SettingsCheckboxRow.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { SecurityPolicy } from '#common/admin/securityPolicy.ts'
import { sayDuration } from '#common/core/text/durations.ts'

const day = 1440
/** In minutes. */
const sessionLimits = [30, 60, 240, 480, 720, day, 7 * day, 30 * day]
const passwordLimits = [30 * day, 90 * day, 180 * day, 365 * day]

interface SignInRulesProps {
  value: SecurityPolicy
  onChange: (change: Partial<SecurityPolicy>) => void
}

export function SignInRules({ value, onChange }: SignInRulesProps) {
  const t = useText()
  const { password_rotation_days: days } = value
  return (
    <SettingsPanel
      icon={RiridaSecurity}
      title={t('Signing in')}
      description={t('Holds for everybody in this workspace. Of several workspaces, the strictest rule counts.')}
      bodyClassName="grid gap-lg md:grid-cols-2"
    >
      <div className="grid gap-lg md:col-span-2">
        <SettingsCheckboxRow
          checked={value.two_factor_policy === 'immediate'}
          onChange={isOn => onChange({ two_factor_policy: isOn ? 'immediate' : 'none' })}
          label={t('Ask for a code on every new device')}
          hint={t('Besides the password, whatever people have chosen for themselves.')}
        />
        <SettingsCheckboxRow
          checked={value.sso_mode === 'required'}
          onChange={isOn => onChange({ sso_mode: isOn ? 'required' : 'none' })}
          label={t('Only through the identity provider')}
          hint={t(
            'For people whose accounts this workspace has made, as soon as the section “Workspace API” names a provider.',
          )}
        />
      </div>
      <Limit
        label={t('Sign in again after')}
        value={value.session_duration_minutes}
        options={sessionLimits}
        onChange={session_duration_minutes => onChange({ session_duration_minutes })}
      />
      <Limit
        label={t('Sign out without activity after')}
        value={value.idle_timeout_minutes}
        options={sessionLimits}
        onChange={idle_timeout_minutes => onChange({ idle_timeout_minutes })}
      />
      <Limit
        label={t('New password after')}
        value={days && days * day}
        options={passwordLimits}
        onChange={minutes => onChange({ password_rotation_days: minutes && minutes / day })}
      />
    </SettingsPanel>
  )
}

interface LimitProps {
  label: string
  value: number | null
  options: readonly number[]
  onChange: (minutes: number | null) => void
}

function Limit({ label, value, options, onChange }: LimitProps) {
  const t = useText()
  const { language } = useLanguage()
  // A program may have stored a time between these.
  const times = [...new Set([...options, ...(value ? [value] : [])])].toSorted((one, other) => one - other)
  return (
    <FormField label={label}>
      <Select value={String(value ?? 'never')} onValueChange={text => onChange(text === 'never' ? null : Number(text))}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="never">{t('Never expires')}</SelectItem>
          {times.map(minutes => (
            <SelectItem key={minutes} value={String(minutes)}>
              {sayDuration(minutes, language, { withDays: minutes > day })}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
