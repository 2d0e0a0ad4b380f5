import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { CallGap } from '#client/crm/messaging/telephony/CallGap.tsx'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { openPbxConnection } from '#client/crm/messaging/telephony/openPbxConnections.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The telephone exchanges whose calls the person reads, and whether their bridges tell of them. */
export default function PbxConnectionsSection({ onClose }: { onClose: () => void }) {
  const t = useText()
  const canManage = useCrmGate().access?.capabilities.configure
  const { records, isLoading, error, reload } = useRecords('PbxConnection', { sort: 'name' })
  const connections = records.toSorted((one, other) => Number(one.archived) - Number(other.archived))
  const streams = useRecords('PbxStream')
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="rd-dialog--long md:w-[560px]">
        <DialogHeader>
          <DialogTitle>{t('Connections')}</DialogTitle>
          <DialogDescription>
            {t('A bridge beside your Asterisk tells of its calls. Whoever runs your Ririda server can set it up.')}
          </DialogDescription>
        </DialogHeader>
        {!records.length &&
          (isLoading || error ? (
            <UnreadRecords error={error} reload={reload} />
          ) : (
            <p className="text-muted">
              {canManage
                ? t('No telephone exchange is connected yet.')
                : t('You belong to no connection. Whoever configures the CRM changes that.')}
            </p>
          ))}
        <ul className="mt-lg grid gap-xl">
          {connections.map(connection => (
            <ConnectionCard
              key={connection.id}
              connection={connection}
              stream={streams.records.find(({ connection_id }) => connection_id === connection.id)}
              canManage={!!canManage}
            />
          ))}
        </ul>
        {canManage && (
          <DialogFooter>
            <Button variant="secondary" onClick={() => openPbxConnection({})}>
              {t('Connect an Asterisk PBX bridge')}
            </Button>
          </DialogFooter>
        )}
      </DialogContent>
    </Dialog>
  )
}

interface ConnectionCardProps {
  connection: RecordOf<'PbxConnection'>
  stream?: RecordOf<'PbxStream'>
  canManage: boolean
}

function ConnectionCard({ connection, stream, canManage }: ConnectionCardProps) {
  const t = useText()
  const { count } = useCrmFormatters()
  const { id, name, archived } = connection
  const enabled = connection.enabled && !archived
  return (
    <li aria-label={name} className="grid gap-sm">
      <div className="flex flex-wrap items-center gap-md">
        <div className="min-w-0 flex-1">
          <h3 className="font-medium">
            <bdi>{name}</bdi>
          </h3>
          <p className="type-caption text-muted">
            {!enabled
              ? archived
                ? t('Archived')
                : t('Disabled')
              : stream?.sequence
                ? t('Receiving original bridge observations')
                : t('Waits for the first word of its bridge')}
            {!!stream?.sequence && (
              <>
                {' · '}
                {t('Last original sequence')}: {count(stream.sequence, { useGrouping: false })} ·{' '}
                <CrmTime value={stream.heard_at} />
              </>
            )}
          </p>
        </div>
        {canManage && (
          <Button variant="outline" size="sm" onClick={() => openPbxConnection({ connection })}>
            {t('Review PBX connection')}
          </Button>
        )}
      </div>
      {enabled && stream?.silent_since && !!stream.sequence ? (
        <CallGap since={stream.silent_since} isSilent />
      ) : (
        enabled && stream?.lastGapAt && !!stream.sequence && <CallGap since={stream.lastGapAt} />
      )}
      {canManage && (
        <FormField label={t('Original connection ID for the PBX operator')}>
          <Input readOnly dir="ltr" value={id} onFocus={event => event.target.select()} />
        </FormField>
      )}
    </li>
  )
}
