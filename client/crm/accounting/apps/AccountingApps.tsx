/*
 * Lists the accounting connections that are bridges or already have an app profile, and offers to
 * edit that profile or download its configuration. Connections and profiles are two separate
 * reads, joined here by connection_id. A profile that no longer agrees with its connection is
 * marked for review, and its download is blocked until the two agree again. Editing opens a dialog
 * with the connection and its profile, if there is one.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/accounting/apps/copy.ts'
import { openAccountingApp } from '#client/crm/accounting/apps/data.ts'
import { downloadConfiguration } from '#client/crm/accounting/apps/downloadConfiguration.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { ACCOUNTING_APP_VENDORS } from '#common/crm/accounting/apps/records.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Which program stands behind each connection whose invoices are pushed, and the file with which its bridge begins. */
export default function AccountingApps() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  // Missing access counts as no permission, so the edit button stays away until the gate has
  // answered.
  const canManage = !!useCrmGate().access?.capabilities.configure
  const connections = useRecords('CrmAccountingConnection', { sort: 'name' })
  const profiles = useRecords('CrmAccountingApp')
  // Only the connections decide between waiting, failure and an empty list. A failed read of the
  // profiles has its own notice, and the connections are still listed.
  const { isLoading, error, reload } = connections
  // Undefined for a connection whose app has not been chosen yet. If there were several profiles
  // for one connection, the first would be taken.
  const profileOf = ({ id }: RecordOf<'CrmAccountingConnection'>) =>
    profiles.records.find(({ connection_id }) => connection_id === id)
  // A connection that has a profile stays in the list even when its mode is no longer a bridge.
  // Without the second condition it would vanish, and nobody would see that its profile needs
  // review.
  const records = connections.records.filter(each => each.mode === 'AUTHENTICATED_BRIDGE' || profileOf(each))
  // Drawn in one of two places: in the header when there are connections, otherwise in the empty
  // state as the next step.
  const settings = (
    <Button variant="outline" onClick={() => open({ section: 'accounting', tab: 'connections' })}>
      {t('Native Accounting connection settings')}
    </Button>
  )
  // The empty state waits until the read has ended without an error. Otherwise people would be
  // told to create a bridge while theirs was still loading.
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('iran-accounting'))}
        description={t('Sepidar, Rayvarz and other apps through native Accounting connections.')}
        actions={records.length > 0 && settings}
      />
      <p className="text-muted">
        {t(
          'Live connection requires your company’s version, license, documentation and access. Mappings are read-only; rial and toman are not converted.',
        )}
      </p>
      <ErrorNotice error={profiles.error} onRetry={profiles.reload} />
      {!records.length &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <AppEmptyState
            title={t('First create a permitted authenticated bridge in Accounting connection settings.')}
            action={settings}
          />
        ))}
      <ul className="grid gap-xl">
        {records.map(connection => {
          const profile = profileOf(connection)
          // Compares what the profile recorded with the connection as it is now. A profile saved
          // at source generation 1 needs review once the connection is at 2, and so does one whose
          // connection was since disconnected or is no longer a bridge. Without a profile there is
          // nothing to review.
          const needsReview =
            !!profile &&
            (profile.sourceGeneration !== connection.sourceGeneration ||
              !!profile.disconnected !== connection.disconnected ||
              connection.mode !== 'AUTHENTICATED_BRIDGE')
          // A vendor without a name of its own in the table is shown as another accounting app.
          const vendor = profile && (ACCOUNTING_APP_VENDORS[profile.vendor] ?? t('Other accounting app'))
          // The profile is undefined at the first choice, and the same button then starts a new
          // one. The version of the product is shown if it was filled in, else that of the API.
          return (
            <li key={connection.id} aria-label={connection.name} className="grid gap-sm">
              <div>
                <h2 className="font-medium">
                  <bdi>{connection.name}</bdi>
                </h2>
                {profile && (
                  <>
                    <p>
                      {vendor} · <bdi>{profile.productVersion || profile.apiVersion}</bdi>
                    </p>
                    <p className="text-muted">{t('Not yet qualified with a real company instance.')}</p>
                  </>
                )}
                {needsReview && (
                  <p className="text-danger">{t('The original connection changed; review this profile.')}</p>
                )}
              </div>
              <div className="flex flex-wrap gap-sm">
                {canManage && (
                  <Button size="sm" variant="secondary" onClick={() => openAccountingApp({ connection, profile })}>
                    {profile ? t('Edit') : t('Choose the accounting app')}
                  </Button>
                )}
                {profile && (
                  <Button
                    size="sm"
                    variant="outline"
                    disabled={needsReview}
                    onClick={() => void downloadConfiguration(profile)}
                  >
                    {t('Download configuration without secrets')}
                  </Button>
                )}
              </div>
            </li>
          )
        })}
      </ul>
    </AppPage>
  )
}
