import { useState } from 'react'
import { Navigate } from 'react-router'
import { useText } from '#client/account/pages/copy.ts'
import { createPasswordChange } from '#client/account/shared/password/createPasswordChange.ts'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { PasswordStrengthChecklist } from '#client/account/shared/password/PasswordStrengthChecklist.tsx'
import { useSignOut } from '#client/account/shared/useSignOut.tsx'
import { useAuth } from '#client/core/session/useAuth.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { RiridaMonitor } from '#client/ui/icons/RiridaMonitor.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { RiridaSun } from '#client/ui/icons/RiridaSun.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useTheme } from '#client/ui/theme/ThemeProvider.tsx'
import { PASSWORD_MIN_LENGTH, passwordMeetsPolicy } from '#common/account/passwordPolicy.ts'

/** Stands in the place of every page until somebody has replaced the password that an administrator gave them. */
export default function ForcePasswordChange() {
  const { user, checkAppState } = useAuth()
  const signOut = useSignOut()
  const t = useText()
  const { language } = useLanguage()
  const [changePassword] = useState(() => createPasswordChange())
  const [current, setCurrent] = useState('')
  const [next, setNext] = useState('')
  const [repeated, setRepeated] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const [hasChanged, setHasChanged] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  if (!user?.must_change_password) return <Navigate to="/" replace />

  const isValid = !!current && passwordMeetsPolicy(next) && next === repeated && next !== current

  async function save() {
    setIsSaving(true)
    setProblem(undefined)
    try {
      // Once the password has changed, the temporary one is worth nothing: what may fail then is only to read the account.
      if (!hasChanged) await changePassword(current, next)
      setHasChanged(true)
      await checkAppState()
    } catch (error) {
      setProblem(error)
    } finally {
      setIsSaving(false)
    }
  }

  const { password_expired: isExpired } = user
  const body = isExpired
    ? t('Your workspace asks for a new password every so often. Please choose one to go on.')
    : t('For first login or after an admin reset, replace the temporary password with a new one.')
  const hint = t(
    'Use at least {0} characters with uppercase, lowercase, a number, and a special character.',
    PASSWORD_MIN_LENGTH,
  )
  const fields = [
    {
      label: isExpired ? t('Current password') : t('Current temporary password'),
      value: current,
      change: setCurrent,
      autoComplete: 'current-password',
    },
    { label: t('New password'), value: next, change: setNext, autoComplete: 'new-password' },
    { label: t('Repeat new password'), value: repeated, change: setRepeated, autoComplete: 'new-password' },
  ]
  return (
    <main className="grid min-h-dvh lg:grid-cols-2">
      <aside className="order-last grid place-items-center p-2xl max-lg:hidden">
        <div className="grid max-w-[344px] gap-lg">
          <RiridaSecurity size={52} className="text-primary" />
          <h2 className="type-h1">{language === 'fa' ? 'ریریدا' : 'Ririda'}</h2>
          <p className="text-muted">{body}</p>
          {[hint, user.email].filter(Boolean).map(text => (
            <p key={text} className="flex gap-sm">
              <CheckGlyph className="mt-xs flex-none text-success" />
              <bdi>{text}</bdi>
            </p>
          ))}
        </div>
      </aside>
      <div className="grid grid-rows-[auto_1fr] gap-xl bg-bg-elevated px-xl py-lg md:m-sm md:rounded-xl md:border md:border-grid md:px-2xl md:py-xl md:shadow-soft">
        <header className="flex items-center justify-between">
          <Brand />
          <ThemeSwitch />
        </header>
        <form
          noValidate
          className="grid w-full max-w-[344px] gap-lg self-center justify-self-center"
          onSubmit={event => {
            event.preventDefault()
            if (isValid && !isSaving) void save()
          }}
        >
          <div>
            <p className="flex items-center gap-sm text-primary">
              <RiridaRoles size={16} />
              {t('Account security')}
            </p>
            <h1 className="type-h1">{t('Change your password')}</h1>
            <p className="mt-xs text-muted lg:hidden">{body}</p>
          </div>
          {fields.map(({ label, value, change, autoComplete }) => (
            <FormField key={label} label={label}>
              <PasswordInput
                value={value}
                onChange={event => change(event.target.value)}
                autoComplete={autoComplete}
                disabled={hasChanged}
                required
              />
            </FormField>
          ))}
          <PasswordStrengthChecklist
            password={next}
            confirmPassword={repeated}
            currentPassword={current}
            includeMatch
            includeDifferent
          />
          {!!problem && (
            <Notice tone="danger">
              {hasChanged && t('Your new password is saved.')}{' '}
              {requestErrorText(
                problem,
                language,
                isExpired
                  ? t('Could not change password. Check the current one.')
                  : t('Could not change password. Check the temporary password.'),
              )}
            </Notice>
          )}
          <Button size="lg" disabled={!isValid} busy={isSaving}>
            {isSaving ? t('Saving...') : t('Save and continue')}
          </Button>
          <Button type="button" size="lg" variant="outline" disabled={isSaving} onClick={() => void signOut()}>
            {t('Sign out')}
          </Button>
        </form>
      </div>
    </main>
  )
}

function ThemeSwitch() {
  const t = useText()
  const { themeMode, setThemeMode } = useTheme()
  const modes = [
    { mode: 'system', label: t('Device'), Icon: RiridaMonitor },
    { mode: 'light', label: t('Light'), Icon: RiridaSun },
    { mode: 'dark', label: t('Dark'), Icon: RiridaMoon },
  ] as const
  return (
    <nav aria-label={t('Theme')} className="flex gap-xs">
      {modes.map(({ mode, label, Icon }) => (
        <Chip key={mode} aria-pressed={mode === themeMode} aria-label={label} onClick={() => setThemeMode(mode)}>
          <Icon size={14} />
          <span className="max-md:hidden">{label}</span>
        </Chip>
      ))}
    </nav>
  )
}
