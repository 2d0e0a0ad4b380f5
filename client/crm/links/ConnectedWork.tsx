/*
 * Shows on a CRM record what is connected to it, in two blocks: work such as tasks and meetings,
 * then chats, remote sessions and files. One request brings the resources of every kind, and each
 * block picks its own from that shared answer. The second block and the panel of form responses
 * appear only once there is an answer, while the first is there from the start and shows that it
 * waits.
 */
import type { ReactNode } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { ConnectedFormResponsesPanel } from '#client/crm/links/ConnectedFormResponsesPanel.tsx'
import { useText } from '#client/crm/links/copy.ts'
import { openConnecting, recordResources } from '#client/crm/links/data.ts'
import { ResourceRows } from '#client/crm/links/ResourceRows.tsx'
import { FollowUpTaskButton, NewWork } from '#client/crm/records/shared/newWork.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { SearchResult } from '#common/search/results.ts'

/**
 * Each block shows, and offers for connecting, only the kinds of its own list. The first entry is
 * the one with which the dialog begins, so Task and ChatChannel must stay in front if these are to
 * be the first choice. FormResponse is in neither list, so only the panel that gets the whole
 * answer can take it up.
 */
const work: readonly LinkedKind[] = ['Task', 'Meeting', 'Doc', 'Form', 'ScreenClip']
const exchange: readonly LinkedKind[] = ['ChatChannel', 'RemoteSession', 'DocumentEntry']

/** What belongs to a record in other parts of the product, as far as the person may open it there. */
export default function ConnectedWork({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { id } = record
  // Whoever connects something has the server tell of the record. What is connected may change its name, or go.
  const { answer, error, reload } = useAnswer(
    () => recordResources({ record_id: id, __fresh: true }),
    (change, known = []) => change.id === id || known.some(({ entity_id }) => entity_id === change.id),
  )
  // Undefined keeps a block waiting. A failure without an answer therefore becomes an empty list,
  // which ends the skeleton and leaves the word to the error notice. An answer that is already
  // there wins over a later error.
  const block = { record_id: id, canEdit, resources: answer ?? (error ? [] : undefined) }
  return (
    <>
      <ConnectedBlock
        {...block}
        title={t('Connected work')}
        connect={t('Connect existing work')}
        kinds={work}
        action={<FollowUpTaskButton record={record} canEdit={canEdit} />}
        below={<NewWork record={record} canEdit={canEdit} />}
      />
      <ErrorNotice error={error} onRetry={reload} />
      {!!answer && (
        <ConnectedBlock
          {...block}
          title={t('Internal collaboration and files')}
          connect={t('Connect a conversation or file')}
          kinds={exchange}
        />
      )}
      {!!answer && <ConnectedFormResponsesPanel record_id={id} canEdit={canEdit} resources={answer} />}
    </>
  )
}

interface ConnectedBlockProps {
  record_id: string
  canEdit: boolean
  title: string
  /** What its button says. */
  connect: string
  kinds: readonly LinkedKind[]
  /** Of all kinds. Missing until the server has answered. */
  resources?: readonly SearchResult[]
  /**
   * Any element here also makes the block daily, even one that renders nothing.
   */
  action?: ReactNode
  below?: ReactNode
}

function ConnectedBlock({ record_id, canEdit, title, connect, kinds, resources, action, below }: ConnectedBlockProps) {
  const t = useText()
  // Stays undefined until there is an answer, so that the count can tell “not known yet” from
  // zero. Of a Task, a Doc and a ChatChannel, the first block counts 2 and the second 1.
  const own = resources?.filter(({ entity }) => kinds.includes(entity as LinkedKind))
  return (
    <RecordBlock
      isWaiting={!resources}
      isDaily={!!action}
      below={below}
      title={title}
      count={
        own ? (
          own.length
        ) : (
          <>
            <Skeleton className="w-lg" />
            <span className="sr-only">{t('Checking connections…')}</span>
          </>
        )
      }
      actions={
        <>
          {action}
          {canEdit && (
            <RiridaIconButton label={connect} onClick={() => openConnecting({ record_id, kinds })}>
              <RiridaLink size={16} />
            </RiridaIconButton>
          )}
        </>
      }
    >
      {!!own?.length && <ResourceRows record_id={record_id} canEdit={canEdit} resources={own} />}
    </RecordBlock>
  )
}
