import { useState } from 'react'
import { useText } from '#client/email/domains/copy.ts'
import { dnsCheckStateLabel, hostingStateLabel } from '#client/email/domains/hostingStateLabel.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { AlertGlyph, CheckCircleGlyph, CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { DnsSetupRecord } from '#common/email/domains/dnsSetup.ts'
import type { DnsObservation } from '#common/email/domains/records.ts'

const textOf = (record: DnsObservation['records'][number]) =>
  typeof record === 'string' ? record : `${record.priority} ${record.exchange}`

/** What nobody has found out about a record that is only looked at. */
const limits = {
  SPF: 'Authorized senders and the complete SPF lookup chain have not been evaluated.',
  DKIM: 'No selector was provided; selectors are not guessed.',
  DMARC: 'This observes the exact name only; inherited DMARC policy has not been evaluated.',
} as const

/** What to do with a record that stands there already. */
const corrections = {
  MX: 'Delete the other MX records: part of your mail would go there.',
  SPF: 'Change the record that is there. There can be only one.',
} as const

interface DnsRecordObservationProps {
  record: DnsSetupRecord
  /** Its place in the list, counted from 1: several have the same name. */
  position: number
}

/** One record that is to stand in the DNS of a domain, and what does. */
export function DnsRecordObservation({ record, position }: DnsRecordObservationProps) {
  const t = useText()
  const { purpose, type, name, priority, value, state, observation } = record
  const label = purpose === 'OWNERSHIP' ? t('Ownership') : purpose
  const found = observation?.records ?? []
  // Without a mail host there is nothing to put there, only something to see.
  const isPlain = value === null
  const isDone = state === 'MATCH' && !isPlain
  const isWrong = state === 'NEEDS_CHANGE' && !isPlain
  const head = (
    <h4>
      <bdi>{label === type ? type : `${label} (${type})`}</bdi>
      <small>
        {isDone && <CheckCircleGlyph aria-hidden />}
        {isWrong && <AlertGlyph aria-hidden />}
        {isPlain ? hostingStateLabel(observation?.status ?? 'UNKNOWN', t) : dnsCheckStateLabel(state, t)}
      </small>
    </h4>
  )
  const content = (
    <>
      <CopiedValue label={t('Name')} copyLabel={t('Copy {0} name {1}', label, position)} value={name} />
      {priority !== undefined && (
        <div className="dns-value">
          <span>{t('Priority')}</span>
          <code dir="ltr">{priority}</code>
        </div>
      )}
      {value !== null && (
        <CopiedValue label={t('Value')} copyLabel={t('Copy {0} value {1}', label, position)} value={value} />
      )}
      {isWrong && found.length > 0 && purpose in corrections && (
        <p>{t(corrections[purpose as keyof typeof corrections])}</p>
      )}
      {isPlain && purpose in limits && <p>{t(limits[purpose as keyof typeof limits])}</p>}
      {purpose === 'DMARC' && !isPlain && (
        <p>
          {t(
            'Keep your domain’s existing DMARC policy. If none exists, ask your DNS administrator to add one. Ririda checks the record at this exact name; inherited policy is not evaluated.',
          )}
        </p>
      )}
      {found.length > 0 && (isPlain || state !== 'MATCH') && (
        <details>
          <summary>{t('Last observed values')}</summary>
          {found.map((each, at) => (
            // Two records can say the same.
            // oxlint-disable-next-line react/no-array-index-key
            <CopiedValue key={at} copyLabel={t('Copy record {0} {1}', label, at + 1)} value={textOf(each)} />
          ))}
        </details>
      )}
    </>
  )
  return (
    <li className="dns-record" data-state={isPlain ? undefined : state}>
      {isDone ? (
        // There is nothing left to copy.
        <details className="dns-record-done">
          <summary>
            <ChevronDownGlyph />
            {head}
          </summary>
          {content}
        </details>
      ) : (
        <>
          {head}
          {content}
        </>
      )}
    </li>
  )
}

function CopiedValue({ label, copyLabel, value }: { label?: string; copyLabel: string; value: string }) {
  const t = useText()
  const [outcome, setOutcome] = useState<'COPIED' | 'FAILED'>()
  const copy = () =>
    writeClipboardText(value).then(
      () => setOutcome('COPIED'),
      () => setOutcome('FAILED'),
    )
  return (
    <div className="dns-value">
      {label && <span>{label}</span>}
      <code dir="ltr">{value}</code>
      <RiridaIconButton label={copyLabel} onClick={() => void copy()} onBlur={() => setOutcome(undefined)}>
        {outcome === 'COPIED' ? <CheckGlyph /> : <RiridaCopy size={14} />}
      </RiridaIconButton>
      <output className={outcome === 'FAILED' ? undefined : 'sr-only'}>
        {outcome === 'COPIED' && t('Copied.')}
        {outcome === 'FAILED' && t('Automatic copying is unavailable; select and copy the complete value.')}
      </output>
    </div>
  )
}
