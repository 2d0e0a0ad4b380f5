/*
 * Leads from a name to an open workspace, in one step or two. With a template, the form creates
 * the workspace at once; without one, the setup wizard takes the form's place and its answers
 * become the onboarding. Both ways end in `create`, which sends the request, announces the new
 * workspace, closes the dialog and goes there. Name, logo, problem and the busy state live in the
 * dialog itself, so they survive the change between form and wizard.
 */
import { type SubmitEvent, useState } from 'react'
import { useLogoUpload } from '#client/admin/shared/useLogoUpload.tsx'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { type NewWorkspace, workspaces } from '#client/core/data/workspaces.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { LazyWorkspaceCreationPreview } from '#client/templates/shared/setup/LazyWorkspaceCreationPreview.ts'
import { TemplateField } from '#client/templates/shared/setup/TemplateField.tsx'
import type { SetupChoices } from '#client/templates/shared/setup/WorkspaceSetupWizard.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { CreationPreviewLayout } from '#client/ui/preview/CreationPreviewLayout.tsx'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import { useDesktopPointer } from '#client/ui/viewport/useDesktopPointer.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/**
 * Loaded separately, since those who choose a template never see it.
 */
const WorkspaceSetupWizard = lazyPage(
  () => import('#client/templates/shared/setup/WorkspaceSetupWizard.tsx'),
  'WorkspaceSetupWizard',
)

interface NewWorkspaceDialogProps {
  /**
   * Only the choice to begin with. The person can change it in the form, and a later change of
   * this prop is not followed.
   */
  template?: TemplateItem
  onClose: () => void
}

/** Asks what a new workspace is called and what it begins with, and opens it. */
export default function NewWorkspaceDialog({ onClose, ...props }: NewWorkspaceDialogProps) {
  const t = useText()
  // The dialog has to be drawn within the shell's context: without it there is no `openWorkspace`,
  // and taking it from nothing throws.
  const { openWorkspace } = useShellContext()!
  const { enabled: isSimple } = useSimpleView()
  const { language } = useLanguage()
  const isDesktop = useDesktopPointer()
  // The same for every attempt: an answer that is lost on its way must not leave a second workspace behind.
  const [request] = useState(() => newClientRequestId('workspace'))
  const [template, setTemplate] = useState(props.template)
  const [name, setName] = useState('')
  // Set on submit and not while typing, so nobody is told of a missing name before they tried to
  // go on.
  const [isNameMissing, setIsNameMissing] = useState(false)
  const [uploadedLogo, setUploadedLogo] = useState('')
  const [logoAddress, setLogoAddress] = useState('')
  // A pasted address goes before an uploaded picture. One of spaces only counts as empty, and the
  // upload shows again.
  const logo = logoAddress.trim() || uploadedLogo
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const { isUploading, button: logoButton } = useLogoUpload({
    variant: 'secondary',
    // The pasted address has to be emptied here. It would otherwise keep its precedence, and the
    // picture just uploaded would not show.
    onUploaded(address) {
      setUploadedLogo(address)
      setLogoAddress('')
    },
    onProblem: setProblem,
  })
  const [isSettingUp, setIsSettingUp] = useState(false)
  // What was answered in the wizard before going back. The wizard is unmounted while the form
  // shows, so its answers are kept here and handed in again as `initialChoices`.
  const [choices, setChoices] = useState<SetupChoices>()
  // Leaving the wizard this way returns to the form without handing over answers: `choices` stays
  // as `onBack` last left it.
  useMobileLayerHistory(isSettingUp, () => setIsSettingUp(false))

  function goOn(event: SubmitEvent) {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    // The form shows the error only while the name is also still blank, so it goes away with the
    // first letter typed, before another submit. A name of spaces counts as missing.
    setIsNameMissing(!name.trim())
    if (!name.trim()) return
    if (template) void create({ template: { creation_template_id: template.id, setup_language: language } })
    else setIsSettingUp(true)
  }

  // `content` carries either the template or the onboarding, depending on the way taken.
  // `isInviting` matters only for where the person lands afterwards.
  async function create(content: Pick<NewWorkspace, 'template' | 'onboarding'>, isInviting = false) {
    // A second submit while the first is under way is ignored.
    if (isBusy) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      // The name goes out trimmed, and an empty logo is left undefined instead of being sent as an
      // empty string.
      const created = await workspaces.create({
        name: name.trim(),
        logo_url: logo || undefined,
        client_request_id: request,
        ...content,
      })
      // Announced before the dialog closes and the workspace opens, so that those who follow
      // workspaces can know of it by then. It carries the id of the request that made it.
      publishEntityChange('Workspace', 'created', created, 'confirmed', request)
      onClose()
      const home = isSimple ? 'SimpleDashboard' : 'Home'
      // Whoever asked to invite people lands in the settings where that is done. Others land on
      // the home page of their view, simple or advanced.
      await openWorkspace(created.id, isInviting ? 'WorkspaceSettings?section=people&simpleAction=invite' : home)
    } catch (error) {
      // The dialog stays open after a failed creation, with everything that was entered. Busy ends
      // only here: after success the dialog is already closed. Another attempt sends the same
      // `request`.
      setProblem(error)
      setIsBusy(false)
    }
  }

  // The name as typed, not trimmed, for the mark and the wizard to show while it is being written.
  const look = { name, logo_url: logo }
  // One notice for both steps, as creation can fail from the form and from the wizard. Failed
  // uploads appear in it too.
  const trouble = <ErrorNotice error={problem} />
  // A request to close is ignored while the workspace is being made. `onOpenChange` calls
  // `onClose` only if the dialog is to close and nothing is under way.
  return (
    <Dialog open onOpenChange={isOpen => isOpen || isBusy || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('New workspace')}</DialogTitle>
        </DialogHeader>
        {isSettingUp ? (
          <LateContent name="setup">
            <WorkspaceSetupWizard
              workspace={look}
              initialChoices={choices}
              busy={isBusy}
              onBack={answered => {
                // Stored before the wizard goes away, as it keeps nothing once it is unmounted.
                setChoices(answered)
                setIsSettingUp(false)
              }}
              onDone={({ inviteAfterCreate, ...onboarding }) => void create({ onboarding }, inviteAfterCreate)}
            >
              {trouble}
            </WorkspaceSetupWizard>
          </LateContent>
        ) : (
          <form noValidate onSubmit={goOn}>
            <div className="mt-md grid gap-md">
              <CreationPreviewLayout
                preview={<LazyWorkspaceCreationPreview name={name} logoUrl={logo} pack={template} />}
              >
                <FormField
                  label={t('Name')}
                  error={isNameMissing && !name.trim() ? t('Workspace name is required.') : undefined}
                >
                  <Input value={name} onChange={event => setName(event.target.value)} />
                </FormField>
                <div className="flex items-center gap-md">
                  <WorkspaceMark workspace={look} />
                  {logoButton}
                  <Input
                    type="url"
                    className="min-w-0 flex-1"
                    aria-label={t('Or paste its address')}
                    placeholder={t('Or paste its address')}
                    disabled={isUploading}
                    value={logoAddress}
                    onChange={event => {
                      // The uploaded picture is not discarded by typing here: emptying the field
                      // brings it back.
                      setLogoAddress(event.target.value)
                      // A notice about an earlier failure, such as that of an upload, would no
                      // longer fit what is entered now.
                      setProblem(undefined)
                    }}
                  />
                </div>
                <TemplateField kind="workspace" value={template} onChange={setTemplate} showsPreview={!isDesktop} />
                {trouble}
              </CreationPreviewLayout>
            </div>
            <DialogFooter>
              <Button type="button" variant="outline" disabled={isBusy} onClick={onClose}>
                {t('Cancel')}
              </Button>
              <Button busy={isBusy} disabled={isUploading}>
                {template ? t('Create') : t('Next')}
              </Button>
            </DialogFooter>
          </form>
        )}
      </DialogContent>
    </Dialog>
  )
}
