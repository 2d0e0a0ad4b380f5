import '#client/documents/drives/drives.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/documents/drives/copy.ts'
import { openConnectDrive } from '#client/documents/drives/dialogs.ts'
import { SourceBrowser } from '#client/documents/drives/SourceBrowser.tsx'
import { SourceCard } from '#client/documents/drives/SourceCard.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface DocumentConnectionsProps {
  /** The library or folder that receives what is added. */
  destination?: string
  /** Something was added: a folder of the library to look into. Without it nobody looks for files here. */
  onOpenFolder?: (id: string) => void
}

/** The drives that the person has connected, and what lies on them. */
export function DocumentConnections({ destination, onOpenFolder }: DocumentConnectionsProps) {
  const t = useText()
  const { records: sources, isLoading, error, reload } = useRecords('DocumentConnection', { sort: 'name', limit: 100 })
  const [browsed, setBrowsed] = useState('')
  const source = sources.find(({ id }) => id === browsed)
  if (source && onOpenFolder)
    return (
      <SourceBrowser
        key={source.id}
        source={source}
        destination={destination}
        onOpenFolder={onOpenFolder}
        onLeave={() => setBrowsed('')}
      />
    )
  if (!sources.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  const connect = <Button onClick={() => openConnectDrive({ onConnected: setBrowsed })}>{t('Connect a drive')}</Button>
  if (!sources.length)
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('No drive connected yet')}
        description={t(
          'Connect one to put its files and folders into a library. They stay on the drive, and only you browse it.',
        )}
        action={connect}
      />
    )
  return (
    <div className="drive-sources">
      <ul>
        {sources.map(each => (
          <SourceCard key={each.id} source={each} onBrowse={onOpenFolder && (() => setBrowsed(each.id))} />
        ))}
      </ul>
      {connect}
    </div>
  )
}
