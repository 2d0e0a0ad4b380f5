import { useState } from 'react'
import { SearchableTable } from '#client/console/shared/SearchableTable.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { InquiryAssignmentForm } from '#client/crm/inquiries/InquiryAssignmentForm.tsx'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { RequestRecovery } from '#client/ui/requests/RequestRecovery.tsx'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import type { InquiryPlace, OriginalInquiry } from '#common/crm/inquiries/functions.ts'

const families = { INQUIRY_ROUTE: true }

/** What visitors of the website have written, for whoever passes it on to those who manage a workspace. */
export default function PlatformInquiryRouting() {
  const t = useText()
  const [shown, setShown] = useState<InquiryPlace>('UNASSIGNED')
  const [opened, setOpened] = useState<string>()
  const emptyTexts = {
    UNASSIGNED: t('No unassigned platform inquiries.'),
    ASSIGNED: t('Nothing waits with anybody.'),
    ALL: t('Nobody has written yet.'),
  }
  return (
    <>
      <SectionHeader
        title={t('Platform inquiry routing')}
        description={t(
          'Review the submitted original and assign it to an internal CRM manager. The manager reviews the customer and creates the CRM destination.',
        )}
      />
      <RequestRecovery families={families} label={t('Original inquiry assignment recovery')}>
        {t('Checking a receipt does not resend data. Cancellation stops an uncommitted request.')}
      </RequestRecovery>
      <SearchableTable
        key={shown}
        choice={
          <AppSegmentedControl
            ariaLabel={t('What the list shows')}
            value={shown}
            onValueChange={setShown}
            options={[
              { value: 'UNASSIGNED', label: t('Unassigned') },
              { value: 'ASSIGNED', label: t('Passed on') },
              { value: 'ALL', label: t('All') },
            ]}
          />
        }
        searchLabel={t('Search inquiries')}
        emptyText={emptyTexts[shown]}
        columns={[t('Original platform inquiry'), t('Message'), t('Received'), t('Assigned to')]}
        load={part => inquiries.getOriginalInquiries({ ...part, place: shown })}
      >
        {inquiry => <InquiryRow key={inquiry.id} inquiry={inquiry} onOpen={() => setOpened(inquiry.id)} />}
      </SearchableTable>
      {opened && <InquiryAssignmentForm key={opened} id={opened} onClose={() => setOpened(undefined)} />}
    </>
  )
}

function InquiryRow({ inquiry, onOpen }: { inquiry: OriginalInquiry; onOpen: () => void }) {
  const { instant } = useCrmFormatters()
  const { name, company, email, message, receivedAt, route } = inquiry
  return (
    <TableRow>
      <TableCell>
        <button type="button" className="block max-w-[200px] py-xs text-start hover:underline" onClick={onOpen}>
          <bdi className="block truncate font-medium">{name}</bdi>
          <bdi className="block truncate text-muted">{company || email}</bdi>
        </button>
      </TableCell>
      <TableCell>
        <span dir="auto" className="line-clamp-2 wrap-anywhere ltr:text-left rtl:text-right">
          {message}
        </span>
      </TableCell>
      <TableCell className="whitespace-nowrap">{instant(receivedAt)}</TableCell>
      <TableCell className="whitespace-nowrap">
        <InquiryState route={route} />
      </TableCell>
    </TableRow>
  )
}

function InquiryState({ route }: Pick<OriginalInquiry, 'route'>) {
  const t = useText()
  if (!route) return <Badge variant="outline">{t('Unassigned')}</Badge>
  return (
    <>
      <bdi className="block">{route.workspaceName || t('A workspace that is gone')}</bdi>
      <span className="block text-muted">
        {route.isUsed ? t('Became a lead or ticket') : <bdi>{route.recipient?.name || route.recipient?.email}</bdi>}
      </span>
    </>
  )
}
