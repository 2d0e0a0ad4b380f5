import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/organization/copy.ts'
import { organizationLabel } from '#client/office/organization/organizationLabel.ts'
import { isAboutOrganization, type Organization } from '#client/office/organization/useOrganization.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { RiridaHistory } from '#client/ui/icons/RiridaHistory.ts'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'

/** Who has done what to the organization, for those who look after it. */
export function OrganizationHistory({ organization }: { organization: Organization }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { everybody } = useMemberDirectory()
  const { capabilities, workspaceId } = organization
  const mayRead = capabilities.appoint || capabilities.numbering
  const read = async () =>
    mayRead ? organizationApi.organizationHistory({ workspace_id: workspaceId, __fresh: true }) : []
  // Whatever stands in the history changes the organization too.
  const { answer: events, error, reload } = useAnswer(read, isAboutOrganization, `${workspaceId} ${mayRead}`)

  const nameOf = (email: string) => personName(findProfiles(everybody, [email])[0]!)
  if (!mayRead)
    return (
      <EmptyState
        icon={RiridaHistory}
        title={t('This is for those who look after the organization')}
        description={t('The owner and the head of Systems and Procedures see here who has changed what.')}
      />
    )
  if (!events) return error ? <ErrorNotice error={error} onRetry={reload} /> : <PageLoader variant="rows" compact />
  if (!events.length) return <EmptyState icon={RiridaHistory} title={t('Nothing has been changed yet')} />
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>{t('Change')}</TableHead>
          <TableHead>{t('About')}</TableHead>
          <TableHead>{t('Reason')}</TableHead>
          <TableHead>{t('By')}</TableHead>
          <TableHead>{t('When')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {events.map(({ id, event, subject = '', reason, created_by, created_date }) => (
          <TableRow key={id}>
            <TableCell>{organizationLabel(event, language)}</TableCell>
            <TableCell>{subject && <bdi>{subject.includes('@') ? nameOf(subject) : subject}</bdi>}</TableCell>
            <TableCell>{reason && <bdi>{reason}</bdi>}</TableCell>
            <TableCell>
              <bdi>{nameOf(created_by)}</bdi>
            </TableCell>
            <TableCell>{formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}</TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}
