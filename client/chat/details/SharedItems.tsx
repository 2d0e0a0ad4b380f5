import { useDeferredValue, useState } from 'react'
import { useText } from '#client/chat/details/copy.ts'
import { useSharedViewer } from '#client/chat/details/useSharedViewer.ts'
import { ChatLinkPreview } from '#client/chat/links/ChatLinkPreview.tsx'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { MessageFiles } from '#client/files/shared/message/MessageFiles.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import type { Conversation } from '#common/chat/functions.ts'
import { SHARED_KINDS, sharedFiles, type SharedKind, sharedLinksOf } from '#common/chat/sharedItems.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { mentions } from '#common/core/words.ts'

/** So many messages at a time. */
const PAGE = 40

/** All files and links of a conversation and its threads, the newest first. */
export function SharedItems({ channel, close }: { channel: Conversation; close: () => void }) {
  const t = useText()
  const [kind, setKind] = useState<SharedKind>('media')
  const [search, setSearch] = useState('')
  const text = useDeferredValue(search).trim()
  const names = { media: t('Media'), files: t('Files'), music: t('Music'), voice: t('Voice'), links: t('Links') }
  return (
    <section>
      <Tabs value={kind} onValueChange={next => setKind(next as SharedKind)}>
        <TabList aria-label={t('Shared here')}>
          {SHARED_KINDS.map(each => (
            <Tab key={each} value={each}>
              {names[each]}
            </Tab>
          ))}
        </TabList>
        <TabPanel value={kind} className="chat-details-shared">
          {kind !== 'media' && (
            <RiridaSearchInput
              className="mb-md"
              aria-label={t('Search what is shared here')}
              placeholder={t('Search')}
              value={search}
              onChange={({ target }) => setSearch(target.value)}
            />
          )}
          <Shared key={kind} channel={channel} kind={kind} text={kind === 'media' ? '' : text} close={close} />
        </TabPanel>
      </Tabs>
    </section>
  )
}

/** Of several files in a message those that are called so, if it was found by their names. */
function namedFiles(files: object[], text: string) {
  const named = files.filter(file => mentions([attachmentFileName(file)], text))
  return named.length ? named : files
}

interface SharedProps {
  channel: Conversation
  kind: SharedKind
  text: string
  /** Makes way for where people write. */
  close: () => void
}

function Shared({ channel, kind, text, close }: SharedProps) {
  const t = useText()
  const { formatDate } = useDates()
  const email = useAuth().user?.email
  const people = usePeople(channel)
  const [limit, setLimit] = useState(PAGE)
  const { records, isLoading, error, reload } = useRecords(
    'ChatMessage',
    {
      query: { channel_id: channel.id, shared_kinds: kind },
      text: text || undefined,
      sort: '-created_date',
      limit,
      projection: 'shown',
    },
    { workspaceId: channel.workspace_id ?? undefined },
  )
  const hasOlder = records.length >= limit
  const loadOlder = () => setLimit(limit + PAGE)
  const open = useSharedViewer(channel, { messages: records, hasOlder, loadOlder }, close)
  if (error && !records.length) return <ErrorNotice error={error} onRetry={reload} />
  if (!records.length)
    return isLoading ? (
      <ContentSkeleton compact />
    ) : (
      <p className="text-muted">
        {text ? t('Nothing fits. Try another word.') : t('Nothing of this kind has been shared here yet.')}
      </p>
    )
  return (
    <>
      <ul>
        {records.map(message => {
          const { id, sender_id, created_date } = message
          const name = sender_id === email ? t('You') : people(sender_id).name
          const files = namedFiles(sharedFiles(message, kind), text)
          const Files = kind === 'media' ? FileTiles : MessageFiles
          return (
            <li key={id} className="chat-details-item">
              <Files files={files} onOpen={file => open(message, file)} />
              {sharedLinksOf(message, kind).map(address => (
                <ChatLinkPreview key={address} address={address} />
              ))}
              <p className="type-caption text-muted">{joinFacts([name, formatDate(created_date)])}</p>
            </li>
          )
        })}
      </ul>
      {hasOlder && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadOlder}>
          {t('Show older ones')}
        </Button>
      )}
    </>
  )
}
