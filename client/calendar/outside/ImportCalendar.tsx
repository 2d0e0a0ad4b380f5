import { type ChangeEvent, useRef, useState } from 'react'
import { useText } from '#client/calendar/outside/copy.ts'
import { importCalendarFile, removeImportedEvents } from '#client/calendar/outside/data.ts'
import { ProviderCard } from '#client/calendar/outside/ProviderCard.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

const MOST_BYTES = 10_000_000
const ofFiles = { where: [{ field: 'provider_account_id' as const, texts: [''] }], limit: 1 }

/** Takes over a file that another calendar has written. */
export function ImportCalendar() {
  const t = useText()
  const { language } = useLanguage()
  const timezone = useTimeZone()
  const input = useRef<HTMLInputElement>(null)
  const [busy, setBusy] = useState(false)
  const { confirmRemoval } = useRemovalConfirmation()
  const { records: imported } = useRecords('CalendarExternalEvent', ofFiles)

  async function take({ target }: ChangeEvent<HTMLInputElement>) {
    const [file] = target.files ?? []
    target.value = '' // so that the same file can be chosen again
    if (!file) return
    setBusy(true)
    await attempt(
      async () => {
        if (file.size > MOST_BYTES) throw new Error(t('This file is too large.'))
        const { events } = await importCalendarFile({ file_name: file.name, text: await file.text(), timezone })
        toast({
          title:
            events === 1
              ? t('1 event is in your calendar')
              : t('{0} events are in your calendar', formatNumber(events, language)),
        })
      },
      { failed: t('The file was not imported') },
    )
    setBusy(false)
  }
  async function removeAll() {
    if (!(await confirmRemoval(t('All events from files')))) return
    setBusy(true)
    await attempt(() => removeImportedEvents({}), { failed: t('The events were not removed') })
    setBusy(false)
  }
  return (
    <ProviderCard
      name={t('Calendar file')}
      status={t('Events that another calendar has saved as a file (.ics).')}
      action={
        <>
          <input
            ref={input}
            type="file"
            hidden
            accept=".ics,text/calendar"
            aria-label={t('Import a file')}
            onChange={event => void take(event)}
          />
          {imported.length > 0 && (
            <Button variant="ghost" size="sm" disabled={busy} onClick={() => void removeAll()}>
              {t('Remove all')}
            </Button>
          )}
          <Button variant="secondary" size="sm" busy={busy} onClick={() => input.current?.click()}>
            {t('Import a file')}
          </Button>
        </>
      }
    />
  )
}
