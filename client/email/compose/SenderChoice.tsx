import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/email/compose/copy.ts'
import { listSenders } from '#client/email/compose/openDraft.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'

interface SenderChoiceProps {
  value: string
  onChange: (connectionId: string) => void
}

/** From which mailbox a mail goes out, for those who have several. */
export function SenderChoice({ value, onChange }: SenderChoiceProps) {
  const t = useText()
  const { answer: senders = [] } = useAnswer(listSenders)
  const chosen = senders.find(({ id }) => id === value)
  if (!chosen || senders.length < 2) return
  return (
    <div className="mail-to">
      <span aria-hidden>{t('From')}</span>
      <ChoiceMenu
        value={value}
        onChange={onChange}
        options={senders.map(({ id, name, address }) => ({
          value: id,
          name: `${name} ${address}`,
          look: (
            <>
              <bdi>{name}</bdi> <bdi className="text-muted">{address}</bdi>
            </>
          ),
        }))}
      >
        <Button type="button" variant="ghost" size="sm" aria-label={`${t('From')}: ${chosen.address}`}>
          <bdi>{chosen.address}</bdi>
          <ChevronDownGlyph />
        </Button>
      </ChoiceMenu>
    </div>
  )
}
