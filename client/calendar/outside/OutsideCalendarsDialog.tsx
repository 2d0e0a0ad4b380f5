import '#client/calendar/outside/outside.css'
import { AppleCalendar } from '#client/calendar/outside/AppleCalendar.tsx'
import { useText } from '#client/calendar/outside/copy.ts'
import { readCalendarConfig, syncCalendars } from '#client/calendar/outside/data.ts'
import { ImportCalendar } from '#client/calendar/outside/ImportCalendar.tsx'
import { SignedInCalendars } from '#client/calendar/outside/SignedInCalendars.tsx'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

export default function OutsideCalendarsDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { records: connections, isLoading, error, reload } = useRecords('CalendarConnection', { sort: 'created_date' })
  const { answer: config } = useAnswer(() => readCalendarConfig({}))
  const of = (provider: string) => connections.filter(each => each.provider === provider)
  const isTwoWay = connections.some(({ capabilities }) => !capabilities.includes('subscription'))
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Outside calendars')}</DialogTitle>
          <DialogDescription>
            {t('What stands there shows here, and what you plan here stands there too.')}
          </DialogDescription>
        </DialogHeader>
        {error && !connections.length ? (
          <Notice tone="danger" onRetry={reload}>
            {t('Could not load your calendars')}
          </Notice>
        ) : isLoading && !connections.length ? (
          <Skeleton className="h-row" />
        ) : (
          <div>
            <SignedInCalendars provider="google" connections={of('google')} isReady={config?.google_configured} />
            <AppleCalendar connection={of('apple')[0]} />
            <SignedInCalendars provider="outlook" connections={of('outlook')} isReady={config?.outlook_configured} />
            <ImportCalendar />
          </div>
        )}
        {isTwoWay && (
          <DialogFooter>
            <Button
              variant="secondary"
              onClick={() =>
                void attempt(() => syncCalendars({}), {
                  failed: t('Could not save that'),
                  done: t('Your calendars are being read'),
                })
              }
            >
              {t('Sync now')}
            </Button>
          </DialogFooter>
        )}
      </DialogContent>
    </Dialog>
  )
}
