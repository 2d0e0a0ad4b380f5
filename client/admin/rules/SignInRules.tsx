/*
 * Draws the rules for signing in: two checkboxes that stand for named policies, and three time
 * limits. The values come from the parent, and each control reports only its own field through
 * onChange. The Limit controls are given minutes throughout, so the password rule, which the
 * policy keeps in days, is converted on its way in and out.
 */
import { useText } from '#client/admin/rules/copy.ts'
import { DAY_MINUTES as day, Limit } from '#client/admin/rules/Limit.tsx'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { SettingsCheckboxRow } from '#client/ui/settings/SettingsCheckboxRow.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { SecurityPolicy } from '#common/admin/securityPolicy.ts'

/** In minutes. */
const sessionLimits = [30, 60, 240, 480, 720, day, 7 * day, 30 * day]
/**
 * In minutes too, although the policy stores days. Every choice is a whole multiple of a day, so
 * dividing by it again gives whole days.
 */
const passwordLimits = [30 * day, 90 * day, 180 * day, 365 * day]

interface SignInRulesProps {
  value: SecurityPolicy
  onChange: (change: Partial<SecurityPolicy>) => void
}

export function SignInRules({ value, onChange }: SignInRulesProps) {
  const t = useText()
  const { password_rotation_days: days } = value
  // A checkbox knows two states, the policy fields hold words. A box is ticked only for
  // 'immediate' or 'required'; any other value shows as unticked, and unticking writes 'none'. For
  // the password limit, 90 days go in as 90 * 1440 = 129600 minutes, and choosing 129600 reports
  // 129600 / 1440 = 90 days. The && on both ways lets an empty value or 0 through as it is, so
  // that no limit does not turn into a number by multiplication.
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
