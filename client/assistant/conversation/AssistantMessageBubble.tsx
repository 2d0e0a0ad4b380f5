/*
 * Renders one message of a conversation with what belongs to it: learned memories, records to
 * open, files, sources and a proposal. The evidence is divided by isReference, so that tasks,
 * people and meetings become cards while the rest is listed under the sources. Parts without
 * content are left out, so a plain question shows as text alone.
 */
import type { ReactNode } from 'react'
import { AssistantReferenceCards, isReference } from '#client/assistant/conversation/AssistantReferenceCards.tsx'
import { useText } from '#client/assistant/conversation/copy.ts'
import { LearnedMemory } from '#client/assistant/conversation/LearnedMemory.tsx'
import { type AssistantMessage, majorityScriptDirection } from '#client/assistant/conversation/messages.ts'
import { ProposalCard } from '#client/assistant/conversation/ProposalCard.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { MessageFiles } from '#client/files/shared/message/MessageFiles.tsx'
import type { AssistantContext, AssistantMediaItem, AssistantProposal } from '#common/assistant/runs.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** A file of an answer as the rest of the product knows files. */
const attachmentOf = ({ id, fileName, mimeType, previewUrl }: AssistantMediaItem, otherName: string) => ({
  id,
  file_name: fileName || otherName,
  file_type: mimeType,
  file_url: previewUrl,
})

/**
 * The shape in which this component reads the memory changes of a message. Those marked as
 * forgotten are skipped, the others each get a LearnedMemory.
 */
interface MemoryChange {
  id: string
  forgotten?: boolean
}

interface AssistantMessageBubbleProps {
  message: AssistantMessage
  workspaceId: string
  /** Who speaks: shown where several do. */
  speaker?: string
  /** What the question was about. */
  source?: AssistantContext
  /**
   * Handed on to the reference cards and the proposal card.
   */
  onLeave?: () => void
  onConfirmed?: (proposal: AssistantProposal) => void
  /** Stands in place of the text. */
  children?: ReactNode
}

/** What somebody has said, with all that an answer brings along. */
export function AssistantMessageBubble({
  message,
  workspaceId,
  speaker,
  source,
  onLeave,
  onConfirmed,
  children,
}: AssistantMessageBubbleProps) {
  const t = useText()
  const { language } = useLanguage()
  // The defaults let a message without these parts pass through the same code. The role becomes
  // data-own, with undefined in place of false, because React would write false out as the text
  // "false" and the attribute would still be there.
  const { role, text, evidence = [], media = [], memoryChanges = [], proposal } = message
  // The id alone is enough for a card. A proposal that came with the message is passed along as
  // known.
  const proposalId = message.proposal_id ?? proposal?.id
  // What is left once the records shown as cards are taken out.
  const sources = evidence.filter(each => !isReference(each))
  return (
    <article className="orlek-said" data-own={role === 'user' || undefined}>
      {speaker && <p className="orlek-speaker">{speaker}</p>}
      {children || (text && <p dir={majorityScriptDirection(text)}>{text}</p>)}
      {(memoryChanges as MemoryChange[]).map(({ id, forgotten }) => !forgotten && <LearnedMemory key={id} id={id} />)}
      <AssistantReferenceCards evidence={evidence} onLeave={onLeave} />
      {media.length > 0 && (
        <MessageFiles
          files={media.map((item, at) => attachmentOf(item, t('Attachment {0}', at + 1)))}
          from={media[0]!.authorEmail}
        />
      )}
      {sources.length > 0 && (
        <details className="orlek-sources">
          <summary>
            {t('Sources')} · {formatNumber(evidence.length, language)}
          </summary>
          <ul>
            {sources.map(({ id, label, type, excerpt }) => (
              <li key={id} dir="auto">
                <b>{label || type}</b> {excerpt}
              </li>
            ))}
          </ul>
        </details>
      )}
      {proposalId && (
        <ProposalCard
          id={proposalId}
          workspaceId={workspaceId}
          known={proposal}
          source={source}
          onLeave={onLeave}
          onConfirmed={onConfirmed}
        />
      )}
    </article>
  )
}
