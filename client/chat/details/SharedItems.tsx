import { useDeferredValue, useState } from 'react'
import { useText } from '#client/chat/details/copy.ts'
import { ChatLinkPreview } from '#client/chat/links/ChatLinkPreview.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { MessageFiles } from '#client/files/shared/message/MessageFiles.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import type { Conversation } from '#common/chat/functions.ts'
import { SHARED_KINDS, sharedFiles, type SharedKind, sharedLinks } from '#common/chat/sharedItems.ts'
import { mentions } from '#common/core/words.ts'

/** So many messages at a time. */
const PAGE = 40

/** All files and links of a conversation and its threads, the newest first. */
export function SharedItems({ channel }: { channel: Conversation }) {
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
          <Shared key={kind} channel={channel} kind={kind} text={kind === 'media' ? '' : text} />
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

function Shared({ channel, kind, text }: { channel: Conversation; kind: SharedKind; text: string }) {
  const t = useText()
  const { formatDate } = useDates()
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
  if (error && !records.length) return <ErrorNotice error={error} onRetry={reload} />
  if (!records.length)
    return isLoading ? (
      <ContentSkeleton compact />
    ) : (
      <p className="text-muted">
        {text ? t('Nothing fits. Try another word.') : t('Nothing of this kind has been shared here yet.')}
      </p>
    )
  const files = kind === 'links' ? [] : records.flatMap(message => namedFiles(sharedFiles(message, kind), text))
  return (
    <>
      {kind === 'links' && (
        <ul>
          {records.flatMap(message =>
            sharedLinks(message).map(address => (
              <li key={`${message.id} ${address}`} className="chat-details-link">
                <ChatLinkPreview address={address} />
                <time className="type-caption text-muted">{formatDate(message.created_date)}</time>
              </li>
            )),
          )}
        </ul>
      )}
      {kind === 'media' ? <FileTiles files={files} /> : <MessageFiles files={files} />}
      {records.length >= limit && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={() => setLimit(limit + PAGE)}>
          {t('Show older ones')}
        </Button>
      )}
    </>
  )
}
