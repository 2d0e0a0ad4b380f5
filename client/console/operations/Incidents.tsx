import { useState } from 'react'
import { platformAdmin } from '#client/console/data.ts'
import { useText } from '#client/console/operations/copy.ts'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { useConsoleAnswer } from '#client/console/useConsoleAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { mayOperate } from '#common/access/operators.ts'
import type { RecordOf } from '#common/core/records.ts'

type Incident = RecordOf<'ServiceIncident'>

const readIncidents = () => platformAdmin.getIncidents({})

/** Disturbances of the service. The help desk links its tickets to them, and customers read there what is said of them. */
export function Incidents() {
  const t = useText()
  const { formatDate } = useDates()
  const mayChange = mayOperate(useOperatorRole(), 'repair')
  const { answer: incidents, error, reload } = useConsoleAnswer(readIncidents)
  const [edited, setEdited] = useState<Incident | 'new'>()
  return (
    <>
      <SectionHeader
        title={t('Incidents')}
        description={t('The help desk can link tickets to them.')}
        action={
          mayChange && (
            <Button onClick={() => setEdited('new')}>
              <RiridaPlus size={16} />
              {t('New incident')}
            </Button>
          )
        }
      />
      {!incidents && <UnreadRecords error={error as Error | null} reload={reload} />}
      {incidents?.length === 0 && <EmptyState icon={RiridaActivity} title={t('There was no incident yet')} />}
      {!!incidents?.length && (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('Incident')}</TableHead>
              <TableHead>{t('State')}</TableHead>
              <TableHead>{t('Since')}</TableHead>
              <TableHead />
            </TableRow>
          </TableHeader>
          <TableBody>
            {incidents.map(incident => (
              <TableRow key={incident.id}>
                <TableCell>
                  <bdi className="block font-medium">{incident.title}</bdi>
                  <bdi className="block whitespace-pre-line text-muted">{incident.text}</bdi>
                </TableCell>
                <TableCell>
                  <Badge variant={incident.status === 'open' ? 'destructive' : 'outline'}>
                    {incident.status === 'open' ? t('Goes on') : t('Resolved')}
                  </Badge>
                </TableCell>
                <TableCell>{formatDate(incident.created_date, { dateStyle: 'medium', timeStyle: 'short' })}</TableCell>
                <TableCell>
                  {mayChange && (
                    <Button variant="ghost" size="sm" onClick={() => setEdited(incident)}>
                      {t('Edit')}
                    </Button>
                  )}
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
      {edited && (
        <IncidentDialog incident={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />
      )}
    </>
  )
}

function IncidentDialog({ incident, onClose }: { incident?: Incident; onClose: () => void }) {
  const t = useText()
  const [title, setTitle] = useState(incident?.title ?? '')
  const [text, setText] = useState(incident?.text ?? '')
  const [isResolved, setIsResolved] = useState(incident?.status === 'resolved')
  return (
    <FormDialog
      title={incident ? t('Edit the incident') : t('New incident')}
      saveLabel={t('Save')}
      canSave={!!title.trim()}
      save={() =>
        platformAdmin.saveIncident({
          id: incident?.id,
          revision: incident?.record_revision,
          title,
          text,
          status: isResolved ? 'resolved' : 'open',
        })
      }
      onClose={onClose}
    >
      <FormField label={t('Name')} hint={t('Only the platform’s staff read it.')}>
        <Input maxLength={200} value={title} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <FormField label={t('What customers read')} hint={t('It stands in the tickets that are linked to the incident.')}>
        <Textarea maxLength={5000} value={text} onChange={event => setText(event.target.value)} />
      </FormField>
      <Switch checked={isResolved} onCheckedChange={setIsResolved}>
        {t('Resolved')}
      </Switch>
    </FormDialog>
  )
}
