import { useState } from 'react'
import { useText } from '#client/calendar/outside/copy.ts'
import { setPreferences } from '#client/calendar/outside/data.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { copyTarget } from '#common/calendar/outside/chooseCalendars.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What an account holds, and what of it the person uses. */
export function ConnectedCalendars({ connection }: { connection: RecordOf<'CalendarConnection'> }) {
  const t = useText()
  const { formatDate } = useDates()
  const [isSaving, setIsSaving] = useState(false)
  const { calendars, auto_push_enabled, last_pull_at, last_error } = connection
  const writable = calendars.filter(each => each.writable)

  async function save(choice: Parameters<typeof setPreferences>[1]) {
    setIsSaving(true)
    await attempt(() => setPreferences(connection, choice), { failed: t('Could not save that') })
    setIsSaving(false)
  }
  const toggle = (id: string, isShown: boolean) =>
    void save({
      calendar_ids: calendars.flatMap(each => ((each.id === id ? isShown : each.selected) ? each.id : [])),
    })

  return (
    <>
      {last_error && (
        <Notice>
          {last_error === 'REFUSED'
            ? t('It does not let us in any more. Please connect it again.')
            : t('It does not answer at the moment. We keep trying.')}
        </Notice>
      )}
      {calendars.length ? (
        <fieldset className="grid gap-xs" disabled={isSaving}>
          <legend>
            <small>{t('Calendars to show')}</small>
          </legend>
          {calendars.map(({ id, summary, primary, selected, background_color }) => (
            <Checkbox key={id} checked={selected} onCheckedChange={isShown => toggle(id, isShown)}>
              <i
                className="outside-calendar-color"
                style={{ background: background_color ?? 'var(--rd-text-muted)' }}
              />
              <bdi>{primary ? t('{0} (Primary)', summary) : summary}</bdi>
            </Checkbox>
          ))}
        </fieldset>
      ) : (
        <small>{t('There are no calendars in this account.')}</small>
      )}
      {writable.length > 1 && (
        <FormField label={t('New events go to')}>
          <Select
            disabled={isSaving}
            value={copyTarget(calendars)?.id}
            onValueChange={default_calendar_id => void save({ default_calendar_id })}
          >
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {writable.map(({ id, summary }) => (
                <SelectItem key={id} value={id}>
                  {summary}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      )}
      {writable.length > 0 && (
        <Switch
          checked={auto_push_enabled}
          disabled={isSaving}
          onCheckedChange={isOn => void save({ auto_push_enabled: isOn })}
        >
          {t('Add what is new here by itself')}
        </Switch>
      )}
      {last_pull_at && (
        <small>{t('Last read: {0}', formatDate(last_pull_at, { dateStyle: 'medium', timeStyle: 'short' }))}</small>
      )}
    </>
  )
}
