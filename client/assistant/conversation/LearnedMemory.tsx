/*
 * Shows one memory that an answer has saved, with a button that deletes it. The message supplies
 * only the id; the content is read from the record.
 */
import { useText } from '#client/assistant/conversation/copy.ts'
import { entities } from '#client/core/data/entities.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaBrain } from '#client/ui/icons/RiridaBrain.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** What an answer has kept in mind of the person, until they take it back. */
export function LearnedMemory({ id }: { id: string }) {
  const t = useText()
  const { record } = useRecord('AssistantMemory', id)
  // Without a record there is nothing to quote or forget, so the whole note is left out.
  if (!record) return
  return (
    <output className="orlek-note">
      <RiridaBrain size={16} />
      <span>
        {t('Saved to your personal memory')}: <bdi>{record.content}</bdi>
      </span>
      <Button
        type="button"
        variant="link"
        onClick={() =>
          void attempt(() => entities.AssistantMemory.delete(id), { failed: t('Could not forget memory.') })
        }
      >
        {t('Forget')}
      </Button>
    </output>
  )
}
