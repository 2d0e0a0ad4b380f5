/*
 * Turns the evidence of an answer into cards that open a person, a meeting or a task. The evidence
 * is narrowed to these types and freed of repetitions first, and each record then gets the link
 * that suits its type. isReference is exported so that the message bubble can list the remaining
 * evidence as sources by the same rule.
 */
import { Link } from 'react-router'
import { useText } from '#client/assistant/conversation/copy.ts'
import { UserMention } from '#client/chat/shared/message/UserMention.tsx'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { RiridaMeet } from '#client/ui/icons/RiridaMeet.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import type { AssistantEvidence } from '#common/assistant/runs.ts'

/**
 * Types are compared in lower case, so "Task" and "task" are the same kind of record.
 */
const typeOf = ({ type }: AssistantEvidence) => type.toLowerCase()

/** It leads to a record that people open. All others are sources, which they read. */
export const isReference = (evidence: AssistantEvidence) => ['task', 'person', 'meeting'].includes(typeOf(evidence))

/** Each record once, by the name under which it came first. */
function referencesIn(evidence: readonly AssistantEvidence[]) {
  // A Map keeps the order of insertion, so the cards appear in the order in which the answer first
  // names the records.
  const found = new Map<string, AssistantEvidence>()
  for (const each of evidence.filter(isReference)) {
    // The type is part of the key, since a task and a meeting could share an id. "Task" with the
    // id " 42 " gives "task 42".
    const key = `${typeOf(each)} ${each.recordId?.trim()}`
    // Evidence without an id, or with a blank one, is dropped because there is nothing to open.
    if (each.recordId?.trim() && !found.has(key)) found.set(key, each)
  }
  return [...found.values()]
}

interface AssistantReferenceCardsProps {
  evidence: readonly AssistantEvidence[]
  /** Before the page changes. */
  onLeave?: () => void
}

/** What an answer speaks of, to be opened. */
export function AssistantReferenceCards({ evidence, onLeave }: AssistantReferenceCardsProps) {
  const t = useText()
  // Travels as router state with the link to a task.
  const taskModalBackground = useTaskBackground()
  const references = referencesIn(evidence)
  // Avoids an empty list element in the message.
  if (!references.length) return
  return (
    <ul className="orlek-cards">
      {references.map(reference => {
        const { label, excerpt, recordId = '' } = reference
        const type = typeOf(reference)
        // The inside is the same for all three types; only the wrapper around it differs.
        const card = (Icon: typeof RiridaTasks, title: string, standing: string) => (
          <>
            <Icon size={16} />
            <span>
              <bdi>{title}</bdi>
              <small>{standing}</small>
            </span>
          </>
        )
        // Exactly one of the three branches applies. A type added to isReference needs a branch
        // here, or its item stays empty.
        return (
          <li key={`${type} ${recordId}`}>
            {type === 'person' && (
              <UserMention email={recordId} label={label || recordId}>
                <span className="orlek-card">
                  {card(RiridaUser, `@${label || recordId}`, excerpt || t('Workspace member'))}
                </span>
              </UserMention>
            )}
            {type === 'meeting' && (
              <Link
                className="orlek-card"
                to={createPageUrl('Meet', { meeting: recordId, details: '1' })}
                onClick={onLeave}
              >
                {card(RiridaMeet, label || recordId, excerpt || t('Meeting'))}
              </Link>
            )}
            {type === 'task' && (
              <Link className="orlek-card" to={taskAddress(recordId)} state={{ taskModalBackground }} onClick={onLeave}>
                {card(RiridaTasks, label || recordId, excerpt || t('Task'))}
              </Link>
            )}
          </li>
        )
      })}
    </ul>
  )
}
