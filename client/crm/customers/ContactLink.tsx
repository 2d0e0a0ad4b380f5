import type { CustomerContactPoint } from '#common/crm/customers/records.ts'

/** Calls a number, or begins a mail. */
export function ContactLink({ contact }: { contact: CustomerContactPoint }) {
  const { kind, value, normalized_value, extension } = contact
  const address =
    kind === 'PHONE'
      ? `tel:${normalized_value}${extension ? `;ext=${extension}` : ''}`
      : `mailto:${encodeURIComponent(value)}`
  return (
    <a href={address} dir="ltr" className="truncate hover:underline">
      {extension ? `${value} · ${extension}` : value}
    </a>
  )
}
