import { type SubmitEvent, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/platform/copy.ts'
import { platformAdmin } from '#client/platform/data.ts'
import {
  changeUnit,
  type LogoutForm,
  logoutPolicyForm,
  readMinutes,
  type TypedTime,
} from '#client/platform/logout/logoutPolicyForm.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { type LogoutPolicyAnswer, type LogoutUnit, logoutUnits, LOGOUT_UNITS } from '#common/platform/logoutPolicy.ts'

/** After how long without doing anything people are signed out, wherever they work. */
export default function LogoutPolicyEditor() {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, isLoading, reload, show } = useAnswer(platformAdmin.getLogoutPolicy)
  return (
    <div className="settings-area">
      <SettingsPanel
        icon={RiridaClock}
        title={t('Automatic logout')}
        description={t(
          'A visible Ririda page with focus counts as active, including reading and editing. Connected room calls keep the session active even when Ririda is in the background.',
        )}
      >
        {!!error && !answer && (
          <Notice tone="danger" onRetry={reload}>
            {requestErrorText(error, language, t('Could not load the logout policy.'))}
          </Notice>
        )}
        {!answer && isLoading && <ContentSkeleton variant="settings" compact label={t('Loading logout policy…')} />}
        {answer && <PolicyForm policy={answer} onSaved={answer => show({ answer })} />}
      </SettingsPanel>
    </div>
  )
}

interface PolicyFormProps {
  policy: LogoutPolicyAnswer
  onSaved: (policy: LogoutPolicyAnswer) => void
}

function PolicyForm({ policy, onSaved }: PolicyFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const [form, setForm] = useState(() => logoutPolicyForm(policy, language))
  const [isSaving, setIsSaving] = useState(false)
  const [isRefused, setIsRefused] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const isClosed = isSaving || !policy.canEdit

  async function save(event: SubmitEvent) {
    event.preventDefault()
    const [desktopMinutes, minutes] = [readMinutes(form.desktop, language), readMinutes(form.mobile, language)]
    setIsRefused(!desktopMinutes || !minutes)
    if (!desktopMinutes || !minutes || isClosed) return
    setIsSaving(true)
    setProblem(undefined)
    try {
      const saved = await platformAdmin.saveLogoutPolicy({
        desktopMinutes,
        desktopUnit: form.desktop.unit,
        mobileDays: minutes / LOGOUT_UNITS.days,
        mobileUnit: form.mobile.unit,
      })
      setForm(logoutPolicyForm(saved, language))
      onSaved(saved)
      toast({ title: t('Logout policy saved.') })
    } catch (error) {
      setProblem(error)
    }
    setIsSaving(false)
  }

  const fieldOf = (device: keyof LogoutForm) => ({
    time: form[device],
    isClosed,
    isWrong: isRefused && !readMinutes(form[device], language),
    onChange: (time: TypedTime) => setForm({ ...form, [device]: time }),
  })

  return (
    <form noValidate className="flex flex-col gap-lg" onSubmit={event => void save(event)}>
      <TimeField label={t('Web inactivity')} unitLabel={t('Web time unit')} {...fieldOf('desktop')} />
      <TimeField label={t('Mobile inactivity')} unitLabel={t('Mobile time unit')} {...fieldOf('mobile')} />
      {!!problem && (
        <Notice tone="danger">{requestErrorText(problem, language, t('Could not save the logout policy.'))}</Notice>
      )}
      {policy.canEdit ? (
        <div className="flex flex-wrap gap-sm">
          <Button busy={isSaving}>{t('Save logout policy')}</Button>
          <Button
            type="button"
            variant="outline"
            disabled={isSaving}
            onClick={() => setForm(logoutPolicyForm(policy.defaults, language))}
          >
            {t('Use defaults')}
          </Button>
        </div>
      ) : (
        <p>{t('The platform owner or a security operator can change this policy.')}</p>
      )}
      <p className="type-caption text-muted">
        {t(
          'Applies to current and new sessions. A shorter limit can sign out sessions already inactive for that long. Attendance Online check reminders use their own settings.',
        )}
      </p>
    </form>
  )
}

interface TimeFieldProps {
  label: string
  unitLabel: string
  time: TypedTime
  isClosed: boolean
  isWrong: boolean
  onChange: (time: TypedTime) => void
}

function TimeField({ label, unitLabel, time, isClosed, isWrong, onChange }: TimeFieldProps) {
  const t = useText()
  const { language } = useLanguage()
  const names: Record<LogoutUnit, string> = {
    minutes: t('Minutes'),
    hours: t('Hours'),
    days: t('Days'),
    weeks: t('Weeks'),
  }
  return (
    <FormField label={label} error={isWrong ? t('Enter a time from one minute to 30 days.') : undefined}>
      <div className="flex gap-sm">
        <Input
          inputMode="decimal"
          required
          disabled={isClosed}
          value={time.value}
          onChange={event => onChange({ ...time, value: event.target.value })}
        />
        <Select
          value={time.unit}
          disabled={isClosed}
          onValueChange={unit => onChange(changeUnit(time, unit as LogoutUnit, language))}
        >
          <SelectTrigger id={undefined} aria-label={unitLabel} className="w-[150px] flex-none">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {logoutUnits.map(unit => (
              <SelectItem key={unit} value={unit}>
                {names[unit]}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </div>
    </FormField>
  )
}
