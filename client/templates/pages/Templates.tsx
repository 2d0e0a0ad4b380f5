import '#client/templates/shared/templates.css'
import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { Navigate, useLocation, useNavigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/copy.ts'
import { TemplateDetail } from '#client/templates/gallery/TemplateDetail.tsx'
import { TemplateGallery } from '#client/templates/gallery/TemplateGallery.tsx'
import { UseTemplate } from '#client/templates/gallery/UseTemplate.tsx'
import { useTemplateDestination } from '#client/templates/gallery/useTemplateDestination.ts'
import { categoryLabel } from '#client/templates/saved/categoryLabel.ts'
import { SavedTemplateFacts } from '#client/templates/saved/SavedTemplateFacts.tsx'
import { openTaskTemplate } from '#client/templates/shared/openTaskTemplate.ts'
import { templateKey } from '#client/templates/templateIdentity.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { catalogueItems, TEMPLATE_KINDS, type TemplateItem } from '#common/templates/catalogue.ts'
import { savedTemplateItem } from '#common/templates/taskTemplates.ts'

/** Everything that people can begin with, built in or saved by them. `template` in the address opens one. */
export default function Templates() {
  const t = useText()
  const { language } = useLanguage()
  const { canEditTasks } = useWorkspaceAccess()
  const [address] = useSearchParams()
  const navigate = useNavigate()
  const { state } = useLocation() as { state: { isFromGallery?: true } | null }
  const { records, isLoading, error, reload } = useRecords('TaskTemplate', { sort: '-created_date' }, { isWhole: true })
  const items = useMemo(
    () => [
      ...records.map(record => ({ ...savedTemplateItem(record), group: categoryLabel(record.category, language) })),
      ...TEMPLATE_KINDS.flatMap(kind => catalogueItems(kind, language)),
    ],
    [records, language],
  )
  const destination = useTemplateDestination()
  const openKey = address.get('template')
  const open = items.find(item => templateKey(item) === openKey)
  const isOnItsWay = !!openKey && !open && isLoading
  const kind = TEMPLATE_KINDS.find(each => each === address.get('kind'))

  const addressOf = (template?: string) => {
    const next = new URLSearchParams(address)
    if (template) next.set('template', template)
    else next.delete('template')
    return createPageUrl('Templates', Object.fromEntries(next))
  }
  const select = (item: TemplateItem) => navigate(addressOf(templateKey(item)), { state: { isFromGallery: true } })
  function goBack() {
    if (state?.isFromGallery) void navigate(-1)
    else void navigate(addressOf(), { replace: true })
  }
  const last = useRef('')
  useEffect(() => {
    const cardOf = (key: string) => document.querySelector<HTMLElement>(`[data-template-id${key}]`)
    // Somebody may have deleted it meanwhile.
    if (!openKey && last.current) (cardOf(`="${CSS.escape(last.current)}"`) ?? cardOf(''))?.focus()
    last.current = openKey ?? ''
  }, [openKey])
  const factsOf = (item: TemplateItem, use?: ReactNode) => {
    const template = records.find(({ id }) => id === item.savedId)
    return template && <SavedTemplateFacts template={template}>{use}</SavedTemplateFacts>
  }

  return (
    <AppPage>
      {open && (
        <TemplateDetail key={openKey} item={open} destination={destination} onBack={goBack}>
          {factsOf(open)}
        </TemplateDetail>
      )}
      {openKey && !open && !isLoading && !error && <Navigate replace to={addressOf()} />}
      {isOnItsWay && <UnreadRecords error={null} reload={reload} />}
      {/* It stays as it was for whoever comes back. */}
      <div hidden={!!open || isOnItsWay} className="contents">
        <AppPageHeader
          title={t('Templates')}
          description={t('Begin with work that is already laid out, and change whatever you like.')}
          actions={
            canEditTasks && (
              <Button onClick={() => openTaskTemplate()}>
                <RiridaPlus size={16} />
                {t('New template')}
              </Button>
            )
          }
        />
        <TemplateGallery
          items={items}
          initialKind={kind}
          onSelect={select}
          below={item => factsOf(item, <UseTemplate isBrief item={item} destination={destination} />)}
          isLoading={isLoading}
          error={error}
          reload={reload}
        />
      </div>
    </AppPage>
  )
}
