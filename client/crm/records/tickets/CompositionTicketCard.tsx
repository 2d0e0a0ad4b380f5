/*
 * Draws the title, customer, status and description of a ticket it is handed, with nothing in it
 * to edit. It doesn't load the ticket; only the name of the customer is looked up by its id. The
 * dialogs for merging, splitting and undoing render it once they have the ticket, so it has no
 * state for waiting or for a ticket that can't be found.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

interface CompositionTicketCardProps {
  /** Which of both it is. */
  label: string
  ticket: RecordOf<'CrmRecord'>
}

/** A ticket as it is now, for whoever decides what becomes of it. */
export function CompositionTicketCard({ label, ticket }: CompositionTicketCardProps) {
  const t = useText()
  const { status } = useRecordWords()
  const customer = useCustomerName(ticket.customer_id)
  // The label is both the visible heading and the accessible name of the section, which tells two
  // cards in one dialog apart. A long description scrolls within 160px so that it can't push the
  // fields below it out of reach, and its line breaks are kept. An empty one leaves no paragraph
  // behind.
  return (
    <section aria-label={label} className="grid gap-xs rounded-lg bg-bg p-md">
      <h3 className="type-caption text-muted">{label}</h3>
      <Link
        to={createPageUrl('CRM', { section: 'tickets', record: ticket.id })}
        target="_blank" // what somebody has chosen and typed around it stays
        dir="auto"
        className="font-medium hover:underline ltr:text-left rtl:text-right"
      >
        {ticket.title}
      </Link>
      <dl className="flex flex-wrap gap-x-lg gap-y-xs">
        <div className="flex gap-xs">
          <dt className="text-muted">{t('Original customer')}</dt>
          <dd>
            <bdi className="font-medium">{customer}</bdi>
          </dd>
        </div>
        <div className="flex gap-xs">
          <dt className="text-muted">{t('Current status')}</dt>
          <dd>{status(ticket.status)}</dd>
        </div>
      </dl>
      {ticket.description && (
        <p dir="auto" className="max-h-[160px] overflow-y-auto whitespace-pre-wrap">
          {ticket.description}
        </p>
      )}
    </section>
  )
}
