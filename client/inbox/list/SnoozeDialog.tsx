import { type SubmitEvent, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { snoozePresets } from '#client/inbox/list/snoozePresets.ts'
import type { Snoozing } from '#client/inbox/openSnooze.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface SnoozeDialogProps extends Snoozing {
  onClose: () => void
}

/** When a notification is to come back: at one of the usual times, or at any other. */
export default function SnoozeDialog({ choose, returnFocus, onClose }: SnoozeDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const timeZone = useTimeZone()
  const [now] = useState(() => new Date())
  const presets = snoozePresets(now, language, timeZone)
  const [{ day, time }, setClock] = useState(() => clockIn(timeZone, presets[0].date))
  const [isOwn, setIsOwn] = useState(false)
  const [isPast, setIsPast] = useState(false)
  const change = (clock: { day: string; time: string }) => {
    setIsPast(false)
    setClock(clock)
  }

  function finish(until: Date) {
    choose(until.toISOString())
    onClose()
  }
  function submit(event: SubmitEvent) {
    event.preventDefault()
    const until = instantIn(timeZone, day, time)
    if (until.getTime() > Date.now()) finish(until)
    else setIsPast(true)
  }

  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent
        onCloseAutoFocus={event => {
          if (!returnFocus) return
          event.preventDefault()
          if (document.activeElement === document.body) returnFocus()
        }}
      >
        <DialogHeader>
          <DialogTitle>{t('Snooze')}</DialogTitle>
          <DialogDescription>{t('Choose when this notification returns to your inbox.')}</DialogDescription>
        </DialogHeader>
        <ul className="-mx-sm mt-lg">
          {presets.map(({ label, date }) => (
            <li key={label}>
              <Button variant="ghost" className="w-full justify-between" onClick={() => finish(date)}>
                {t(label)}
                <span className="type-caption text-muted">
                  {formatDate(date, { weekday: 'short', hour: 'numeric', minute: '2-digit' })}
                </span>
              </Button>
            </li>
          ))}
          <li>
            <Button
              variant="ghost"
              className="w-full justify-between"
              aria-expanded={isOwn}
              onClick={() => setIsOwn(!isOwn)}
            >
              {t('Custom date & time…')}
              <ChevronDownGlyph className={isOwn ? 'rotate-180' : undefined} />
            </Button>
          </li>
        </ul>
        {isOwn && (
          <form noValidate className="mt-sm flex flex-col gap-lg" onSubmit={submit}>
            <fieldset>
              <legend className="rd-label">{t('Date and time')}</legend>
              <div className="flex gap-sm">
                <DayPicker
                  label={t('Date and time')}
                  value={day}
                  onChange={next => next && change({ day: next, time })}
                >
                  <Button type="button" variant="outline" className="flex-1">
                    {formatDate(day)}
                  </Button>
                </DayPicker>
                <TimeInput
                  aria-label={t('Time')}
                  className="w-[128px]"
                  value={time}
                  onChange={time => change({ day, time })}
                />
              </div>
            </fieldset>
            {isPast && <Notice tone="danger">{t('Choose a date and time in the future.')}</Notice>}
            <Button className="self-end" disabled={!time}>
              {t('Snooze')}
            </Button>
          </form>
        )}
      </DialogContent>
    </Dialog>
  )
}
