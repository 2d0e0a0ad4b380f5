import { useState } from 'react'
import type { useAnswer } from '#client/core/data/useAnswer.ts'
import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/website/copy.ts'
import { type MessagePage, website } from '#client/website/data.ts'
import type { ContactMessage, ContactStatus } from '#common/website/contactMessage.ts'

type Messages = ReturnType<typeof useAnswer<MessagePage>>

/** What visitors of the website have written, the latest first. */
export function MessagesPanel({ answer, error, reload, show }: Messages) {
  const t = useText()
  const [isLoadingMore, setIsLoadingMore] = useState(false)

  async function loadMore({ items, next }: MessagePage) {
    setIsLoadingMore(true)
    await attempt(
      async () => {
        const page = await website.readMessages(next!)
        show({ answer: { ...page, items: [...items, ...page.items] } })
      },
      { failed: t('Earlier messages could not be loaded') },
    )
    setIsLoadingMore(false)
  }

  return (
    <SettingsPanel
      icon={RiridaMail}
      title={t('Contact messages')}
      description={t('What visitors write in the contact form of the website.')}
    >
      <ErrorNotice error={error} onRetry={reload} />
      {!answer && !error && <WaitingRows className="h-row" />}
      {answer && !answer.items.length && <p className="text-muted">{t('Nobody has written yet.')}</p>}
      {answer?.items.map(message => (
        <MessageCard
          key={message.id}
          message={message}
          onSaved={saved =>
            show({ answer: { ...answer, items: answer.items.map(other => (other.id === saved.id ? saved : other)) } })
          }
        />
      ))}
      {answer?.next && (
        <Button
          type="button"
          variant="outline"
          className="mt-lg"
          busy={isLoadingMore}
          onClick={() => void loadMore(answer)}
        >
          {t('Show earlier messages')}
        </Button>
      )}
    </SettingsPanel>
  )
}

interface MessageCardProps {
  message: ContactMessage
  onSaved: (message: ContactMessage) => void
}

/** Shows how the message stands now, but for what the person has changed. Their note is kept on the device until it is saved. */
function MessageCard({ message, onSaved }: MessageCardProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { id, name, company, email, team_size, received_at } = message
  const key = draftKey('contact-message', id)
  const beginningKey = draftKey('contact-message-before', id)
  const [status, setStatus] = useState<ContactStatus>()
  const [note, setNote] = useState(() => readDraft(key) || undefined)
  /** What stood there when the person began to write. */
  const [beginning, setBeginning] = useState(() => readDraft(beginningKey))
  const isOvertaken = note !== undefined && beginning !== message.admin_note
  const [isSaving, setIsSaving] = useState(false)
  const statuses: Record<ContactStatus, string> = {
    received: t('New'),
    in_progress: t('In progress'),
    resolved: t('Resolved'),
  }

  function begin(known: string) {
    setBeginning(known)
    writeDraft(beginningKey, known)
  }

  async function save() {
    setIsSaving(true)
    await attempt(
      async () => {
        try {
          onSaved(await website.updateMessage(id, { status, note, known_note: message.admin_note }))
        } catch (error) {
          // Both notes then show, and whoever saves again knows what theirs replaces.
          if (isRequestError<{ current?: ContactMessage }>(error) && error.response?.data.current)
            onSaved(error.response.data.current)
          throw error
        }
        if (note !== undefined) begin(note)
        setStatus(now => (now === status ? undefined : now))
        setNote(now => (now === note ? undefined : now))
        if (readDraft(key) === note) [key, beginningKey].forEach(each => removeDraft(each))
      },
      { done: t('Message updated.'), failed: t('Could not update this message.') },
    )
    setIsSaving(false)
  }

  const received = formatDate(received_at, { dateStyle: 'medium', timeStyle: 'short' })
  return (
    <SettingsDisclosure
      icon={RiridaMail}
      title={<bdi>{`${name} · ${company || email}`}</bdi>}
      status={[
        received,
        statuses[message.status],
        ...(message.isPassedOn ? [t('Passed on as a sales inquiry')] : []),
      ].join(' · ')}
    >
      <div className="flex flex-col gap-lg">
        <a href={`mailto:${email}`} dir="ltr" className="w-fit text-primary">
          {email}
        </a>
        <p dir="auto" className="break-words whitespace-pre-wrap">
          {message.message}
        </p>
        {team_size && (
          <p className="text-muted">
            {t('Team size')}: <bdi>{team_size}</bdi>
          </p>
        )}
        <ChoiceField
          label={t('Status')}
          value={status ?? message.status}
          onChange={setStatus}
          options={Object.entries(statuses) as [ContactStatus, string][]}
        />
        <FormField label={t('Internal note')}>
          <Textarea
            value={note ?? message.admin_note}
            maxLength={5000}
            onChange={({ target }) => {
              if (note === undefined) begin(message.admin_note)
              setNote(target.value)
              writeDraft(key, target.value)
            }}
          />
        </FormField>
        {isOvertaken && (
          <Notice>
            {t('Somebody else has changed this note. If you save, yours replaces it:')}
            <p dir="auto" className="break-words whitespace-pre-wrap">
              {message.admin_note || t('No note any more')}
            </p>
          </Notice>
        )}
        <div>
          <Button type="button" variant="outline" busy={isSaving} onClick={() => void save()}>
            {t('Save message')}
          </Button>
        </div>
      </div>
    </SettingsDisclosure>
  )
}
