import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/tasks/fields/copy.ts'
import { voteInField } from '#client/tasks/fields/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaThumbsUp } from '#client/ui/icons/RiridaThumbsUp.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import { parseVotes, type Vote } from '#common/fields/fieldValues.ts'

interface VotingFieldProps {
  label: string
  fieldId: string
  taskId: string
  value: unknown
}

/** Votes for and against. Everybody has one, and takes it back by pressing it again. */
export function VotingField({ label, fieldId, taskId, value }: VotingFieldProps) {
  const t = useText()
  const { user } = useAuth()
  const votes = parseVotes(value)
  const own = votes.voters[normalizeEmail(user?.email)]
  const names = { up: t('Vote for'), down: t('Vote against') }
  const press = (vote: Vote) =>
    void attempt(() => voteInField({ task_id: taskId, field_id: fieldId, vote: vote === own ? null : vote }), {
      failed: t('Your vote was not counted'),
    })
  return (
    <fieldset aria-label={label} className="custom-field-votes">
      {(['up', 'down'] as const).map(vote => (
        <Chip
          key={vote}
          aria-label={`${names[vote]}: ${votes[vote]}`}
          aria-pressed={vote === own}
          count={votes[vote]}
          onClick={() => press(vote)}
        >
          <RiridaThumbsUp size={14} />
        </Chip>
      ))}
    </fieldset>
  )
}
