import './Support.css'
import type { ReactNode } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/support/copy.ts'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { DomainStatusPill } from '#client/ui/status/DomainStatusPill.tsx'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import { isSupportClosed } from '#common/support/codes.ts'
import type { SupportTicketRow } from '#common/support/tickets.ts'

interface TicketRowProps {
  row: SupportTicketRow
  definitions: readonly SupportCategoryDefinition[]
  /** It lies open over the list. */
  isOpen: boolean
  open: (id: string) => void
  /** What staff can do with it here. */
  tools?: ReactNode
}

/** A case in a list: what it is about, how far it is, and when it changed. */
export function TicketRow({ row, definitions, isOpen, open, tools }: TicketRowProps) {
  const t = useText()
  const { label, categoryName } = useCodeLabel()
  const { formatDate } = useDates()
  const { id, title, status, priority, category, createdAt, updatedAt, firstResponseAt, coverage, workspaceName } = row
  const moment = (instant: string) => formatDate(instant, { dateStyle: 'medium', timeStyle: 'short' })
  const isAwaited = !!coverage && !firstResponseAt && !isSupportClosed(status)
  const details = [
    workspaceName && <bdi key="workspace">{workspaceName}</bdi>,
    categoryName(category, definitions),
    label(priority),
    coverage && t('Opened {0}', moment(createdAt)),
    isAwaited && <strong key="awaited">{t('Awaiting first reply')}</strong>,
    isAwaited && coverage.receivedOutsideHours && t('Received outside staffed hours'),
    t('Changed {0}', moment(updatedAt)),
  ].filter(Boolean)
  return (
    <li className="support-row">
      <button type="button" className="support-row-main" aria-pressed={isOpen} onClick={() => open(id)}>
        <bdi className="support-row-title">{title}</bdi>
        <DomainStatusPill domain="support" status={status} />
        <span className="support-row-details">
          {details.map((detail, at) => (
            // oxlint-disable-next-line react/no-array-index-key -- they say nothing of themselves but their place
            <span key={at}>{detail}</span>
          ))}
        </span>
      </button>
      {tools}
    </li>
  )
}
