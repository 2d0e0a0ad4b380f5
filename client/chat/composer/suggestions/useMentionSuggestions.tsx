import { type ReactNode, useEffect, useMemo, useState } from 'react'
import type { MentionKind } from '#client/chat/composer/typedMentions.ts'
import { useText } from '#client/chat/shared/composer/copy.ts'
import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import { conversationName } from '#client/chat/shared/conversationName.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import { RiridaCanvas } from '#client/ui/icons/RiridaCanvas.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { type PersonProfile, toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { workspacesOf } from '#common/chat/workspacesOf.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { foldLetters, mentions } from '#common/core/words.ts'
import { type MentionType, ORLEK, specialMentionIds } from '#common/people/mentions.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

/** Something that can be mentioned. */
export interface MentionSuggestion {
  id: string
  name: string
  subtitle: string
  mentionType: MentionType
  drawIcon: () => ReactNode
}

/** More than this nobody reads: they type another letter. */
const MOST = 20
/** So long the person has to pause before the server is asked. */
const PAUSE_MS = 150

interface Asked {
  /** The active one, if none is given. */
  workspaceId?: string
  type: MentionKind
  query: string
  /** What is offered above the people: `assistant` and `everyone` in a conversation, `assignees` of a task. */
  specialMentions?: string | readonly string[]
  /** Addresses of those who read it. They are meant more often than others. */
  readers?: readonly string[]
}

/** What somebody may mean who is typing a mention. It is read when they begin to type one, and live from then on. */
export function useMentionSuggestions({ workspaceId, type, query, specialMentions, readers }: Asked) {
  const t = useText()
  const people = usePeople(workspaceId, type === 'people', specialMentions, readers)
  const tasks = useTasks(workspaceId, type === 'tasks' ? query : null)
  const spaces = useSpaces(workspaceId, type === 'locations')
  const channels = useChannels(workspaceId, type === 'channels')
  const docs = useDocs(workspaceId, type === 'docs')
  const whiteboards = useWhiteboards(workspaceId, type === 'whiteboards')
  const all = [...people, ...tasks, ...spaces, ...channels, ...docs, ...whiteboards]
  const found = all.filter(({ name, subtitle }) => mentions([name, subtitle], query))
  const begins = foldLetters(query)
  const near = new Set(readers)
  const ranks = found.map(
    ({ id, name, mentionType }) =>
      (foldLetters(name).startsWith(begins) ? 2 : 0) + (near.has(id) || mentionType === id || id === ORLEK.id ? 1 : 0),
  )
  const offered = [3, 2, 1, 0].flatMap(rank => found.filter((_, at) => ranks[at] === rank)).slice(0, MOST)
  const hearsNothing = ({ id, mentionType }: MentionSuggestion) => readers && mentionType === 'people' && !near.has(id)
  return offered.map(each =>
    hearsNothing(each) ? { ...each, subtitle: `${t('Not in this conversation')} · ${each.subtitle}` } : each,
  )
}

const none: MentionSuggestion[] = []

const toPerson = ({ email, name, avatar_url, detail }: PersonProfile): MentionSuggestion => ({
  id: email,
  name,
  subtitle: joinFacts([email, detail]),
  mentionType: 'people',
  drawIcon: () => <Face name={name} src={avatar_url} size={20} />,
})

function usePeople(
  workspaceId: string | undefined,
  isAsked: boolean,
  special: Asked['specialMentions'],
  readers: Asked['readers'],
) {
  const t = useText()
  const { members, teams } = useMemberDirectory(workspaceId)
  const { conversations } = useConversations()
  const persons = useMemo(() => {
    const people = toProfiles(members).map(toPerson)
    const groups = teams.map(({ id, name, alias, member_emails }): MentionSuggestion => ({
      id,
      name,
      subtitle: joinFacts([
        alias && `@${alias}`,
        member_emails.length === 1 ? t('1 member') : t('{0} members', member_emails.length),
      ]),
      mentionType: 'teams',
      drawIcon: () => <RiridaTeams />,
    }))
    return [...people, ...groups]
  }, [members, teams, t])
  if (!isAsked) return none
  // Whoever reads a direct conversation may belong to no workspace of the person.
  const others = conversations.flatMap(({ otherParticipant: other }) =>
    other && readers?.includes(other.email) && !members.some(({ email }) => email === other.email) ? other : [],
  )
  const everyone = specialMentionIds(special).map((kind): MentionSuggestion => {
    if (kind === 'assistant')
      return {
        ...ORLEK,
        subtitle: t('Ririda work assistant'),
        mentionType: kind,
        drawIcon: () => <RiridaAi size={16} />,
      }
    return {
      id: kind,
      name: kind,
      subtitle: kind === 'everyone' ? t('Everyone in this conversation') : t('All task assignees'),
      mentionType: kind,
      drawIcon: () => <RiridaPeople />,
    }
  })
  return [...everyone, ...toProfiles(others).map(toPerson), ...persons]
}

const lately = { sort: '-updated_date', limit: 200, projection: 'task_list' } as const

/** Those that changed lately are there at once. The server finds the others as soon as the person pauses. */
function useTasks(workspaceId: string | undefined, query: string | null) {
  const { language } = useLanguage()
  const [text, setText] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setText(query ?? ''), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [query])
  const recent = useRecords('Task', query === null ? null : lately, { workspaceId })
  const found = useRecords('Task', query && text ? { ...lately, limit: MOST, text } : null, { workspaceId })
  const { records: spaces } = useRecords('Space', query === null ? null : { limit: 5000 }, { workspaceId })
  const statusOf = useMemo(() => createTaskStatusResolver({ spaces }), [spaces])
  if (query === null) return none
  const tasks = new Map([...recent.records, ...found.records].map(task => [task.id, task]))
  return [...tasks.values()].map((task): MentionSuggestion => ({
    id: task.id,
    name: task.title,
    subtitle: localizedStatusLabel(statusOf(task), language),
    mentionType: 'tasks',
    drawIcon: () => <RiridaTasks />,
  }))
}

function useSpaces(workspaceId: string | undefined, isAsked: boolean) {
  const t = useText()
  const { records } = useRecords('Space', isAsked ? { limit: 5000 } : null, { workspaceId })
  return records.map((space): MentionSuggestion => ({
    id: space.id,
    name: space.name,
    subtitle: t('Space'),
    mentionType: 'locations',
    drawIcon: () => <EntityIcon entity={space} type="SPACE" size={16} />,
  }))
}

function useChannels(workspaceId = getActiveWorkspaceId() ?? '', isAsked: boolean) {
  const t = useText()
  const { conversations } = useConversations()
  if (!isAsked) return none
  return conversations
    .filter(channel => !channel.saved_messages && channel.channel_kind !== 'SUBJECT' && !channel.archived_at)
    .filter(channel => channel.type === 'DM' || workspacesOf(channel).includes(workspaceId))
    .map((channel): MentionSuggestion => ({
      id: channel.id,
      name: conversationName(channel),
      subtitle:
        channel.type === 'DM' ? joinFacts([t('Direct message'), channel.otherParticipant?.email]) : t('Channel'),
      mentionType: 'channels',
      drawIcon: () => <ConversationIcon channel={channel} size={16} isQuiet />,
    }))
}

/** Two things of one name lie in different places. */
function usePlaceNames(workspaceId: string | undefined, isAsked: boolean) {
  const { spaces, folders, lists } = usePlaces(workspaceId, !isAsked)
  return useMemo(
    () => new Map([...spaces, ...folders, ...lists].map(({ id, name }) => [id, name])),
    [spaces, folders, lists],
  )
}

function useDocs(workspaceId: string | undefined, isAsked: boolean) {
  const t = useText()
  const search = { sort: '-updated_date', limit: 5000, projection: 'doc_list' } as const
  const { records } = useRecords('Doc', isAsked ? search : null, { workspaceId })
  const places = usePlaceNames(workspaceId, isAsked)
  return records.map(({ id, title, scope_id }): MentionSuggestion => ({
    id,
    name: title,
    subtitle: places.get(scope_id) ?? t('Document'),
    mentionType: 'docs',
    drawIcon: () => <RiridaDocs size={16} />,
  }))
}

function useWhiteboards(workspaceId: string | undefined, isAsked: boolean) {
  const t = useText()
  const query = { type: 'WHITEBOARD' }
  const search = { query, sort: '-updated_date', limit: 5000, projection: 'canvas_list' } as const
  const { records } = useRecords('Canvas', isAsked ? search : null, { workspaceId })
  const places = usePlaceNames(workspaceId, isAsked)
  return records.map(({ id, title, scope_id }): MentionSuggestion => ({
    id,
    name: title,
    subtitle: places.get(scope_id) ?? t('Whiteboard'),
    mentionType: 'whiteboards',
    drawIcon: () => <RiridaCanvas size={16} />,
  }))
}
