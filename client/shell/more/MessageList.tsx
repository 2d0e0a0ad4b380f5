/*
 * Queries chat messages and joins each with its conversation and sender to make a row that links
 * to the message. `only` narrows the query; with 'own', the drafts kept on the device come first,
 * under their own header. Drafts are read separately and never pass through the message query.
 */
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { useMessageWords } from '#client/chat/shared/useLastMessage.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { listDrafts } from '#client/core/device/drafts.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/shell/more/copy.ts'
import { ListStatus } from '#client/shell/more/ListStatus.tsx'
import { MoreRow } from '#client/shell/more/MoreRow.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/**
 * The most rows that one query brings; this list offers no way to load more.
 */
const limit = 60

interface MessageListProps {
  /** Those that the person has sent, with what they have not sent yet. Or those that begin something. */
  only?: 'own' | 'roots'
}

/** The latest messages of the open workspace, each with the way to its place. */
export function MessageList({ only }: MessageListProps) {
  const t = useText()
  const momentLabel = useMomentLabel()
  const nameOf = useConversationName()
  const { user, workspace } = useShellContext()!
  const personOf = usePersonOf(workspace?.id)
  const { conversations, isLoading } = useConversations()
  const wordsOf = useMessageWords()
  // Spreading `false` adds nothing, so without `only` the sole condition is that the message is
  // not deleted. 'roots' leaves out the replies in threads.
  const query = {
    deleted_at: null,
    ...(only === 'own' && { sender_id: user.email.toLowerCase() }),
    ...(only === 'roots' && { parent_message_id: null }),
  }
  const messages = useRecords('ChatMessage', { query, sort: '-created_date', limit })
  // Rows wait for the conversations too, since names and words depend on them. Passing no rows
  // meanwhile matters: ListStatus shows whatever children it gets before it looks at `isLoading`.
  const list = (
    <ListStatus {...messages} isLoading={messages.isLoading || isLoading} empty={t('Nothing has been written yet')}>
      {(isLoading ? [] : messages.records).map(message => {
        const { id, channel_id, parent_message_id, sender_id, created_date, attachments = [] } = message
        const sender = personOf(sender_id)
        // May find nothing, for instance when the conversation is not in the list. The row then
        // names only the author.
        const channel = conversations.find(each => each.id === channel_id)
        const author = sender_id === user.email ? t('You') : userDisplayName(sender, sender_id)
        // A set drops the repeated name: Bea in Team gives 'Bea · Team', but Bea in a direct chat
        // just 'Bea'.
        const place = new Set([author, channel ? nameOf(channel) : author]) // somebody who writes to the person alone is both
        // The channel goes along because it can change the words: a pending request from a
        // stranger is not quoted. A message without text is named by its call or its number of
        // files.
        const { words } = wordsOf(channel, { text: message.body_text, call: message.call, files: attachments.length })
        return (
          <MoreRow
            key={id}
            to={chatUrl({ channel: channel_id, message: id, thread: parent_message_id ?? undefined })}
            icon={<PersonAvatar profile={sender} size={28} />}
            title={words ?? ''}
            detail={[...place].join(' · ')}
            end={momentLabel(created_date)}
          />
        )
      })}
    </ListStatus>
  )
  if (only !== 'own') return list
  return (
    <>
      <Drafts />
      <section>
        <SectionHeader title={t('Sent')} />
        {list}
      </section>
    </>
  )
}

/** What the person has typed on this device and not sent. */
function Drafts() {
  const t = useText()
  const nameOf = useConversationName()
  const { conversations } = useConversations()
  // A draft whose conversation is not found is skipped, so drafts appear only once the
  // conversations are there. `thread` is absent for a draft in the channel itself; the row key
  // includes it because one channel can have several drafts.
  const drafts = listDrafts('chat').flatMap(({ ids: [id, thread], text }) => {
    const channel = conversations.find(each => each.id === id)
    return channel ? { channel, thread, text } : []
  })
  if (!drafts.length) return null
  return (
    <section>
      <SectionHeader title={t('Drafts')} />
      <ul>
        {drafts.map(({ channel, thread, text }) => (
          <MoreRow
            key={`${channel.id} ${thread}`}
            to={chatUrl({ channel: channel.id, thread })}
            icon={<RiridaPencil size={18} />}
            title={toMentionPlainText(text)}
            detail={nameOf(channel)}
          />
        ))}
      </ul>
    </section>
  )
}
