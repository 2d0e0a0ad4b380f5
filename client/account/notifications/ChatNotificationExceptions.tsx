import { useState, useSyncExternalStore } from 'react'
import { useText } from '#client/account/notifications/copy.ts'
import { after, createAnswerStore } from '#client/account/notifications/createAnswerStore.ts'
import { exceptionLabels } from '#client/account/notifications/labels.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { updateChannelNotificationPreference } from '#client/inbox/shared/channelNotifications.ts'
import { foldText } from '#client/ui/command/searchText.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaMessageReply } from '#client/ui/icons/RiridaMessageReply.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import * as functions from '#common/notifications/functions.ts'
import {
  isChatSilent,
  isWanted,
  type NotificationChannel,
  type NotificationDeliverySettings,
} from '#common/notifications/settings.ts'

const { getChatNotificationExceptions } = callable(functions)

const store = createAnswerStore(
  () => getChatNotificationExceptions({ __fresh: true }),
  // Settings that turn something off end the exceptions there.
  after('ririda:chat-notification-preference-changed', 'ririda:notification-settings-changed'),
)

interface ChatNotificationExceptionsProps {
  settings: NotificationDeliverySettings
  /** Settings wait to be saved: until then nobody can say what is an exception from them. */
  hasChanges: boolean
}

const ways = ['inApp', 'push', 'email', 'sms'] as const
const hasAny = ({ channels }: functions.ChatNotificationException) => ways.some(way => channels[way])

/** The first three names, and how many there are besides. */
const namesOf = (exceptions: functions.ChatNotificationException[]) =>
  exceptions
    .slice(0, 3)
    .map(({ name }) => name)
    .join(', ') + (exceptions.length > 3 ? ` +${exceptions.length - 3}` : '')

/** Conversations of which people hear although they have turned off chat messages. */
export function ChatNotificationExceptions({ settings, hasChanges }: ChatNotificationExceptionsProps) {
  const t = useText()
  const { answer: exceptions, error } = useSyncExternalStore(store.subscribe, store.getSnapshot)
  const [isOpen, setIsOpen] = useState(false)
  const active = exceptions?.filter(hasAny) ?? []
  const isSilent = isChatSilent(settings)

  function open() {
    setIsOpen(true)
    void store.reload()
  }

  const title = t('Chat notification exceptions')
  const summaries: [string, string][] = []
  if (error) summaries.push([title, ''])
  else if (!exceptions) summaries.push([t('Loading exceptions…'), ''])
  else if (active.length)
    summaries.push([t(isSilent ? 'Chat notifications are off except' : 'Active exceptions'), namesOf(active)])
  else summaries.push([title, t('No active exceptions')])
  for (const way of isSilent ? [] : ways) {
    const here = active.filter(({ channels }) => channels[way])
    if (here.length && !isWanted(settings, 'chat', way))
      summaries.push([t(exceptionLabels[way]), `${t('Off except')} ${namesOf(here)}`])
  }

  return (
    <SettingsPanel icon={RiridaMessageReply} title={title}>
      <div className="flex flex-wrap gap-sm">
        {summaries.map(([label, names]) => (
          <Button key={label} variant="outline" className="max-w-full" onClick={open}>
            <span className="truncate">
              <span className={names ? 'font-normal text-muted' : ''}>
                {label}
                {names && ':'}
              </span>{' '}
              <bdi>{names}</bdi>
            </span>
            <ChevronRightGlyph className="rtl:-scale-x-100" />
          </Button>
        ))}
      </div>
      <p className="rd-hint">
        {t(
          'Turning a global control off disables its earlier exceptions. Turning a conversation on asks you to confirm an exception. Quiet hours, Focus, and contact verification still apply.',
        )}
      </p>
      {isOpen && (
        <ExceptionsDialog
          exceptions={exceptions}
          hasFailed={!!error}
          hasChanges={hasChanges}
          close={() => setIsOpen(false)}
        />
      )}
    </SettingsPanel>
  )
}

interface ExceptionsDialogProps {
  exceptions?: functions.ChatNotificationException[]
  hasFailed: boolean
  hasChanges: boolean
  close: () => void
}

function ExceptionsDialog({ exceptions, hasFailed, hasChanges, close }: ExceptionsDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const [query, setQuery] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const words = foldText(query).trim()
  const found = exceptions?.filter(({ name, workspaceName }) => foldText(`${name} ${workspaceName}`).includes(words))

  async function change(channelId: string, way: NotificationChannel, isOn: boolean) {
    setIsSaving(true)
    const exception_channels = { [way]: isOn }
    // The list hears of it, and reads itself again.
    await attempt(() => updateChannelNotificationPreference({ channelId, exception_channels, confirm, language }), {
      failed: t('Could not save notification exception'),
    })
    setIsSaving(false)
  }

  function content() {
    if (hasFailed)
      return (
        <p>
          {t('Could not load exceptions.')}{' '}
          <Button variant="link" onClick={store.reload}>
            {t('Retry')}
          </Button>
        </p>
      )
    if (!found) return <p>{t('Loading…')}</p>
    if (!found.length)
      return (
        <p className="text-muted">{t('No exceptions found. To add one, turn on notifications in a conversation.')}</p>
      )
    return found.map(({ channelId, name, workspaceName, mode, channels }) => (
      <section key={channelId} aria-label={name} className="border-t border-grid py-md">
        <h3 className="font-medium">
          <bdi>{name}</bdi>
        </h3>
        <p className="type-caption text-muted">
          {joinFacts([workspaceName, mode === 'mentions' && t('Only when I’m mentioned')])}
        </p>
        <div className="mt-sm grid grid-cols-2 gap-sm">
          {ways.map(way => (
            <Switch
              key={way}
              aria-label={`${name} · ${t(exceptionLabels[way])}`}
              checked={!!channels[way]}
              disabled={hasChanges || isSaving}
              onCheckedChange={isOn => change(channelId, way, isOn)}
            >
              {t(exceptionLabels[way])}
            </Switch>
          ))}
        </div>
      </section>
    ))
  }

  return (
    <Dialog open onOpenChange={next => next || isSaving || close()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Chat notification exceptions')}</DialogTitle>
          <DialogDescription>
            {t(
              'Exceptions across your workspaces. Changes save immediately. An off exception follows global settings.',
            )}
          </DialogDescription>
        </DialogHeader>
        {hasChanges && <Notice>{t('Save your global settings changes first.')}</Notice>}
        <RiridaSearchInput
          className="mt-md"
          aria-label={t('Search conversations')}
          placeholder={t('Search conversations')}
          value={query}
          onChange={({ target }) => setQuery(target.value)}
        />
        {content()}
        <DialogFooter>
          <DialogClose>
            <Button variant="secondary" disabled={isSaving}>
              {t('Close')}
            </Button>
          </DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
