import { useEffect } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { bookAccess, bookOwner } from '#client/crm/commercial/pricing/data.ts'
import { IndividualAccess } from '#client/crm/records/shared/people/IndividualAccess.tsx'
import { OwnerAndTeam } from '#client/crm/records/shared/people/OwnerAndTeam.tsx'

interface PriceBookPeopleProps {
  book_id: string
  mode: 'owner' | 'access'
  onClose: () => void
}

export default function PriceBookPeople({ book_id, mode, onClose }: PriceBookPeopleProps) {
  const t = useText()
  const { record: book, isLoading, error } = useRecord('CrmPriceBook', book_id)
  const isGone = !book && !isLoading && !error
  useEffect(() => {
    if (isGone) onClose()
  }, [isGone, onClose])
  if (!book) return null
  const { record_revision: revision, name } = book
  const common = { of: book, family: 'COMMERCIAL_CONFIGURATION', onClose } as const
  return mode === 'owner' ? (
    <OwnerAndTeam
      {...common}
      title={t('Transfer price-book ownership')}
      description={t('Review an eligible owner and exact team. Your access may change after transfer.')}
      saveLabel={t('Transfer reviewed ownership')}
      review={t('I reviewed the owner, team and possible loss of my access.')}
      save={(fields, send) => send(bookOwner, { book_id, revision, ...fields }, name)}
    />
  ) : (
    <IndividualAccess
      {...common}
      title={t('Price-book access')}
      description={t('Access to this book grants no customer or quotation access.')}
      review={t('I reviewed the complete access list.')}
      save={(fields, send) => send(bookAccess, { book_id, revision, ...fields }, name)}
    />
  )
}
