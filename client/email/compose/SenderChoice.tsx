import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useText } from '#client/email/compose/copy.ts'
import { listSenders } from '#client/email/compose/openDraft.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { isActiveAlias } from '#common/email/setup/records.ts'

interface SenderChoiceProps {
  connectionId: string
  /** An alias of that mailbox. */
  from?: string | null
  onChange: (connectionId: string, from: string | null) => void
}

/** From which address a mail goes out, for those who have several. */
export function SenderChoice({ connectionId, from, onChange }: SenderChoiceProps) {
  const t = useText()
  const now = useMinute() * 60_000
  const { answer: mailboxes = [] } = useAnswer(listSenders)
  const { records: aliases } = useRecords('SendingAlias', { query: { state: 'ACTIVE' } })
  const senders = mailboxes.flatMap(({ id, name, address }) => [
    { id, name, address, from: null },
    ...aliases
      .filter(alias => alias.connectionId === id && isActiveAlias(alias, now))
      .map(({ address }) => ({ id, name, address, from: address })),
  ])
  const keyOf = (id: string, from?: string | null) => `${id} ${from ?? ''}`
  const value = keyOf(connectionId, from)
  const chosen = senders.find(sender => keyOf(sender.id, sender.from) === value)
  // Where an alias or a mailbox has ended since, the mail needs another sender.
  const address = chosen?.address ?? from ?? t('Choose a sender')
  if (!senders.length || (chosen && senders.length < 2)) return
  return (
    <div className="mail-to">
      <span aria-hidden>{t('From')}</span>
      <ChoiceMenu
        value={value}
        onChange={value => {
          const sender = senders.find(({ id, from }) => keyOf(id, from) === value)
          if (sender) onChange(sender.id, sender.from)
        }}
        options={senders.map(({ id, name, address, from }) => ({
          value: keyOf(id, from),
          name: `${name} ${address}`,
          look: (
            <>
              <bdi>{name}</bdi> <bdi className="text-muted">{address}</bdi>
            </>
          ),
        }))}
      >
        <Button type="button" variant="ghost" size="sm" aria-label={`${t('From')}: ${address}`}>
          <bdi>{address}</bdi>
          <ChevronDownGlyph />
        </Button>
      </ChoiceMenu>
    </div>
  )
}
