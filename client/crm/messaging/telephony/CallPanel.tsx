import '#client/crm/messaging/telephony/callPanel.css'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { OutboundCallRunCard } from '#client/crm/messaging/telephony/OutboundCallRunCard.tsx'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** A call lies over the page, and stays while the person goes on working. */
export default function CallPanel({ run_id, onClose }: { run_id: string; onClose: () => void }) {
  const { record: run } = useRecord('OutboundCallRun', run_id)
  return run && <Panel run={run} onClose={onClose} />
}

function Panel({ run, onClose }: { run: RecordOf<'OutboundCallRun'>; onClose: () => void }) {
  const t = useText()
  const name = useCustomerName(run.customer_id)
  return (
    <section className="call-panel" aria-label={t('Call from case')}>
      <header>
        <Face name={name} size={36} />
        <b>
          <bdi>{name}</bdi>
        </b>
        <RiridaIconButton label={t('Close')} onClick={onClose}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      <OutboundCallRunCard run={run} canEdit />
      {run.status === 'RUNNING' && <p className="type-caption text-muted">{t('You hang up on your own phone.')}</p>}
    </section>
  )
}
