import '#client/ui/kit/Field.css'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/ui/calendar/copy.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { CALENDAR_PROVIDERS, type CalendarProvider } from '#common/calendar/events/records.ts'
import { copyTarget } from '#common/calendar/outside/chooseCalendars.ts'

interface CopyTargetsProps {
  /** Nothing as long as nobody has chosen: then it goes to those that take by themselves what is new. */
  value?: readonly CalendarProvider[] | null
  onChange: (providers: CalendarProvider[]) => void
  /** In a form, where every field has its name above it. */
  isField?: boolean
}

/** Into which of their outside calendars somebody wants something copied. Nothing shows if they have connected none. */
export function CopyTargets({ value, onChange, isField }: CopyTargetsProps) {
  const t = useText()
  const { records } = useRecords('CalendarConnection')
  const open = records.filter(({ calendars }) => copyTarget(calendars))
  const names = { google: t('Google'), apple: t('Apple'), outlook: t('Outlook') }
  const chosen = value ?? open.flatMap(({ provider, auto_push_enabled }) => (auto_push_enabled ? provider : []))
  if (!open.length) return null
  return (
    <fieldset aria-label={t('Copy to')} className="flex flex-wrap items-center gap-x-md gap-y-xs py-xs">
      {isField ? (
        <span className="rd-label w-full">{t('Copy to')}</span>
      ) : (
        <RiridaRefresh size={16} className="text-muted" />
      )}
      {CALENDAR_PROVIDERS.filter(each => open.some(({ provider }) => provider === each)).map(provider => (
        <Checkbox
          key={provider}
          checked={chosen.includes(provider)}
          onCheckedChange={isChosen =>
            onChange(CALENDAR_PROVIDERS.filter(each => (each === provider ? isChosen : chosen.includes(each))))
          }
        >
          {names[provider]}
        </Checkbox>
      ))}
    </fieldset>
  )
}
