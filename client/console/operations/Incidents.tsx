import { useState } from 'react'
import { platformAdmin } from '#client/console/data.ts'
import { useText } from '#client/console/operations/copy.ts'
import { useConsoleAnswer } from '#client/console/shared/useConsoleAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { serviceIncidentLabels } from '#common/support/incidents.ts'

type Incident = RecordOf<'ServiceIncident'>

const readIncidents = () => platformAdmin.getIncidents({})

/** Disturbances of the service. The help desk links its tickets to them, and customers read there what is said of them. */
export function Incidents() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { answer: incidents, error, reload } = useConsoleAnswer(readIncidents)
  const [edited, setEdited] = useState<Incident | 'new'>()
  return (
    <>
      <SectionHeader
        title={t('Incidents')}
        description={t('The help desk can link tickets to them.')}
        action={
          <Button onClick={() => setEdited('new')}>
            <RiridaPlus size={16} />
            {t('New incident')}
          </Button>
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
                  <Badge variant={incident.status === 'resolved' ? 'outline' : 'destructive'}>
                    {pickLanguageText(language, ...serviceIncidentLabels[incident.status])}
                  </Badge>
                </TableCell>
                <TableCell>{formatDate(incident.created_date, { dateStyle: 'medium', timeStyle: 'short' })}</TableCell>
                <TableCell>
                  <Button variant="ghost" size="sm" onClick={() => setEdited(incident)}>
                    {t('Edit')}
                  </Button>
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
  const { language } = useLanguage()
  const [status, setStatus] = useState(incident?.status ?? 'open')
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
          status,
        })
      }
      onClose={onClose}
    >
      <FormField label={t('Name')} hint={t('Only the platform’s staff read it.')}>
        <Input maxLength={200} value={title} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <FormField
        label={t('What customers read')}
        hint={t('Everybody finds it in the help desk, and the owners of workspaces are told.')}
      >
        <Textarea maxLength={5000} value={text} onChange={event => setText(event.target.value)} />
      </FormField>
      <FormField label={t('State')}>
        <Select value={status} onValueChange={next => setStatus(next as Incident['status'])}>
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {Object.entries(serviceIncidentLabels).map(([value, names]) => (
              <SelectItem key={value} value={value}>
                {pickLanguageText(language, ...names)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
    </FormDialog>
  )
}
