import { type ReactNode, useState } from 'react'
import { useText } from '#client/chat/copy.ts'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useOpenConversation } from '#client/chat/shared/useOpenConversation.ts'
import { ConversationRow } from '#client/chat/sidebar/ConversationRow.tsx'
import { useAuth } from '#client/core/session/useAuth.ts'
import { SidebarRow, SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { Conversation } from '#common/chat/functions.ts'
import { mentions } from '#common/core/words.ts'

/** So many people are offered to whom nobody has written yet. */
const MOST_PEOPLE = 12

const lastHeard = ({ last_message_at, created_date }: Conversation) => last_message_at ?? created_date

/** Finds a conversation by its name, or somebody to begin one with. Until something is typed, it shows the whole list. */
export function ConversationFinder({ children }: { children: ReactNode }) {
  const t = useText()
  const [query, setQuery] = useState('')
  return (
    <>
      <RiridaSearchInput
        className="mb-md"
        aria-label={t('Find a conversation or somebody')}
        placeholder={t('Find a conversation or somebody')}
        value={query}
        onChange={({ target }) => setQuery(target.value)}
      />
      {query.trim() ? <Found query={query} /> : children}
    </>
  )
}

function Found({ query }: { query: string }) {
  const t = useText()
  const nameOf = useConversationName()
  const { startDirectMessage } = useOpenConversation()
  const { user } = useAuth()
  const { conversations } = useConversations()
  const { members } = useMemberDirectory()
  const found = conversations
    .filter(channel => mentions([nameOf(channel), channel.topic ?? '', channel.otherParticipant?.email ?? ''], query))
    .toSorted((one, other) => lastHeard(other).localeCompare(lastHeard(one)))
  const known = new Set([user?.email, ...conversations.map(({ otherParticipant: other }) => other?.email)])
  const people = members
    .filter(({ email, name }) => !known.has(email) && mentions([name, email], query))
    .slice(0, MOST_PEOPLE)
  if (!found.length && !people.length) return <EmptyState title={t('Nothing fits. Try another name.')} />
  return (
    <>
      <LongList rows={found} rowHeight="var(--chat-row-h)">
        {channel => <ConversationRow key={channel.id} channel={channel} />}
      </LongList>
      {people.map(person => (
        <SidebarRow key={person.email} className="chat-row">
          <button
            type="button"
            onClick={() =>
              void attempt(() => startDirectMessage(person.email), {
                failed: t('The conversation could not be opened'),
              })
            }
          >
            <PersonAvatar profile={person} size={40} />
            <SidebarRowLabel>{person.name}</SidebarRowLabel>
          </button>
        </SidebarRow>
      ))}
    </>
  )
}
