/*
 * Shows which operations outside programs can call, and what each call needs. The list of
 * operations and native routes comes from one server answer; picking an operation reveals its
 * scope, path and example body, and lets people download the same facts as JSON. The webhook
 * connections further down are read separately as records, so a failure of one reading leaves the
 * other usable. Everything below the header stands inside ForConfigurers, and apart from the
 * chosen operation and a download notice the page keeps no state of its own.
 */
import '#client/crm/api/api.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/api/copy.ts'
import { operationReference } from '#client/crm/api/operationReference.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { ForConfigurers } from '#client/crm/foundation/shared/ForConfigurers.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import { sayWords } from '#common/core/text/words.ts'
import * as functions from '#common/crm/api/functions.ts'
import type { ApiOperation, CrmApi } from '#common/crm/api/functions.ts'

const { readCrmApi } = callable(functions)

/** How programs elsewhere reach the CRM. */
export default function CrmApiCompletion() {
  const t = useText()
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={t('CRM API and external workflows')}
        description={t(
          'Use a scoped workspace key and the same current permissions as native CRM. Review each write and keep its original request key.',
        )}
      />
      <ForConfigurers>
        <Reference />
      </ForConfigurers>
    </AppPage>
  )
}

function Reference() {
  // The answer and the error can both be missing, which means that the reading is still under way.
  const { answer, error, reload } = useAnswer(() => readCrmApi({}))
  const unread = <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  if (!answer && !error) return unread // what stands below would be pushed down
  // After a failed reading the notice with its retry takes the place of the operations alone. The
  // workflows below read their own records and are shown either way.
  return (
    <>
      {answer ? <Operations answer={answer} /> : unread}
      <ExternalWorkflows />
    </>
  )
}

function Operations({ answer }: { answer: CrmApi }) {
  const t = useText()
  const { language } = useLanguage()
  // Ownership only decides here between the link to the key settings and a sentence on who makes
  // the keys. The operations are listed for both.
  const { isOwner } = useWorkspaceAccess()
  const [chosen, setChosen] = useState('')
  // Only the id is kept in state and the operation is looked up at each render. Before a choice
  // the id is empty, nothing is found, and no facts are shown; the same happens if a reloaded
  // answer no longer holds the id.
  const operation = answer.operations.find(({ id }) => id === chosen)
  // The facts are keyed by the operation's id, so another choice mounts them anew. Without that
  // key the notice of a finished download would stay on under an operation that nobody has
  // downloaded.
  return (
    <section className="grid gap-lg">
      {isOwner ? (
        <Button asChild variant="link" className="justify-self-start">
          <Link to={createPageUrl('WorkspaceSettings', { section: 'apiAccess' })}>
            {t('Manage native scoped API keys')}
          </Link>
        </Button>
      ) : (
        <p className="text-muted">{t('The owner of the workspace makes its API keys.')}</p>
      )}
      <FormField label={t('Exact CRM operation')}>
        <Select value={chosen} onValueChange={setChosen}>
          <SelectTrigger>
            <SelectValue placeholder={t('Choose an operation')} />
          </SelectTrigger>
          <SelectContent>
            {answer.operations.map(({ id, label }) => (
              <SelectItem key={id} value={id}>
                {sayWords(label, language)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      {operation && <OperationFacts key={operation.id} operation={operation} />}
      <NativeRoutes routes={answer.nativeRoutes} />
    </section>
  )
}

function OperationFacts({ operation }: { operation: ApiOperation }) {
  const t = useText()
  const { language } = useLanguage()
  const [isDownloaded, setIsDownloaded] = useState(false)
  const { id, label, method, path, scope, mode, requestBody } = operation

  async function download() {
    // Indented by two spaces and closed with a line break, so that it reads as a text file. If
    // family is undefined, stringify drops originalReceiptFamily, while originalRequestRecovery is
    // still written as null.
    const text = `${JSON.stringify(operationReference(operation), null, 2)}\n`
    // The id is lowercased for the file name and otherwise kept: NOTE_ADD would end in
    // note_add.json.
    await downloadBlob(new Blob([text], { type: 'application/json' }), `ririda-crm-${id.toLowerCase()}.json`)
    // Set after the await, so a download that throws never announces itself as done.
    setIsDownloaded(true)
  }
  // The path is shown with /api/ in front, while the downloaded reference carries it without that
  // prefix. Whatever is not READ gets the text about writes, the same test that sets
  // reviewRequired in the reference.
  return (
    <div className="grid justify-items-start gap-md">
      <SectionHeader title={sayWords(label, language)} />
      <dl className="grid gap-sm">
        <dt className="text-muted">{t('Required scopes')}</dt>
        <dd>
          <bdi dir="ltr">{scope}</bdi>
        </dd>
        <dt className="text-muted">{t('Request')}</dt>
        <dd className="break-all">
          <bdi dir="ltr">{`${method} /api/${path}`}</bdi>
        </dd>
      </dl>
      <pre
        dir="ltr"
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- so that the keyboard can scroll it
        tabIndex={0}
        className="api-body"
      >
        {JSON.stringify(requestBody, null, 2)}
      </pre>
      <p>
        {mode === 'READ'
          ? t('Returns only currently permitted original data. External reads also require export permission.')
          : t(
              'The native service checks the original source, current rights and reviewed version before committing. A repeated write returns neutral receipt metadata.',
            )}
      </p>
      <Button variant="secondary" onClick={() => void download()}>
        {t('Download operation reference')}
      </Button>
      <output>{isDownloaded && t('Operation reference downloaded. It contains no key or customer data.')}</output>
    </div>
  )
}

function NativeRoutes({ routes }: { routes: CrmApi['nativeRoutes'] }) {
  const t = useText()
  // Keyed by scope, not by path. The server sends no label for these routes, so a new one needs
  // its scope added here to get a heading.
  const names: Record<string, string> = {
    'automations:events': t('Events of automations'),
    'crm.accounting:ingest': t('Original accounting observations'),
  }
  // The path serves as React's key, so two routes must not share one, even with different methods.
  return (
    <section className="grid gap-md">
      <SectionHeader title={t('Existing native service and accounting routes')} />
      {routes.map(({ method, path, scope }) => (
        <div key={path}>
          <p className="font-medium">{names[scope]}</p>
          <p className="break-all">
            <bdi dir="ltr">{`${method} /api/${path}`}</bdi>
          </p>
          <p className="text-muted">
            <bdi dir="ltr">{scope}</bdi>
          </p>
        </div>
      ))}
    </section>
  )
}

function ExternalWorkflows() {
  const t = useText()
  // Asks for at most 100 connections, sorted by their creation date.
  const { records, isLoading, error, reload } = useRecords('CrmEventConnection', { sort: 'created_date', limit: 100 })
  // Connections that are there are listed whatever the loading state. Only an empty list has to be
  // told apart: still loading or failed shows the loader with its retry, and a finished reading
  // says that there is no webhook. The words about pending qualification stand under each
  // connection, enabled or paused, since no field of the record decides them.
  return (
    <SettingsDisclosure title={t('External workflow qualification')}>
      <div className="grid gap-md">
        <p>
          {t(
            'A real application/account contract and an approved source-to-destination workflow are required before live qualification.',
          )}
        </p>
        <p className="text-muted">
          {t(
            'Current webhook definitions use the native signing and permission checks. A saved definition does not prove delivery.',
          )}
        </p>
        {records.map(({ id, name, active }) => (
          <div key={id}>
            <bdi className="font-medium">{name}</bdi>
            <p className="text-muted">
              {active ? t('Enabled for current signed events') : t('Paused')} ·{' '}
              {t('Live delivery qualification pending')}
            </p>
          </div>
        ))}
        {!records.length &&
          (isLoading || error ? (
            <UnreadRecords error={error} reload={reload} />
          ) : (
            <p className="text-muted">{t('No native CRM webhook is configured.')}</p>
          ))}
      </div>
    </SettingsDisclosure>
  )
}
