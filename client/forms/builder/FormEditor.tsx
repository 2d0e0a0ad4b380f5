import './Builder.css'
import { type ReactNode, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/builder/copy.ts'
import {
  addField,
  changeField,
  changeTitle,
  duplicateField,
  newField,
  removeField,
  restoreField,
  reviveLogo,
} from '#client/forms/builder/editForm.ts'
import { FieldPalette } from '#client/forms/builder/FieldPalette.tsx'
import { FieldSettings } from '#client/forms/builder/FieldSettings.tsx'
import { FormCanvas } from '#client/forms/builder/FormCanvas.tsx'
import { FormSettings } from '#client/forms/builder/FormSettings.tsx'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { workspaceLogoUrl } from '#client/ui/icons/entities/workspaceLook.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import { type FormFieldType, type FormSchema, formSchemaElements } from '#common/forms/schema.ts'
import { onlyFrom } from '#common/office/registration.ts'

interface FormEditorProps {
  schema: FormSchema
  change: (change: (schema: FormSchema) => FormSchema) => void
  /** Begins with who approves the answers. */
  opensWorkflow?: boolean
  /** Further settings of the form. */
  formFields?: ReactNode
}

/** The form as its people will see it, and beside it what can be added and set. */
export function FormEditor({ schema, change, opensWorkflow = false, formFields }: FormEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const [panel, setPanel] = useState(opensWorkflow ? 'form' : 'add')
  /** Where there is no room beside the form, the panel lies over it. */
  const [isPanelOpen, setIsPanelOpen] = useState(opensWorkflow)
  const [selectedId, setSelectedId] = useState<string>()
  /** It has just been added, and wants a name. */
  const [newId, setNewId] = useState<string>()
  const { record: workspace } = useRecord('Workspace', getActiveWorkspaceId())
  const { series } = useRegistrationAvailability(getActiveWorkspaceId(), true, 'FormResponse')
  useMobileLayerHistory(isPanelOpen, () => setIsPanelOpen(false))

  const elements = formSchemaElements(schema)
  const selected = elements.find(({ id }) => id === selectedId)
  function show(next: string) {
    setPanel(next)
    setIsPanelOpen(true)
  }
  function select(id: string) {
    setSelectedId(id)
    show('field')
  }

  function add(type: FormFieldType, at?: number) {
    const logo = type === 'LOGO' && elements.find(each => each.type === 'LOGO')
    const picture = workspaceLogoUrl(workspace)
    if (logo) {
      change(now => reviveLogo(now, logo, picture))
      return select(logo.id)
    }
    const field = newField(type, schema.language ?? language, picture)
    // Where there is one series, nobody has to choose it.
    if (type === 'REGISTRATION_NUMBER' && series.length === 1) field.registration = onlyFrom(series[0]!)
    change(now => addField(now, field, at))
    setNewId(field.id)
    select(field.id)
  }
  function duplicate(id: string) {
    const { schema: next, copy } = duplicateField(schema, id)
    change(() => next)
    select(copy.id)
  }
  function remove(id: string) {
    const before = schema
    change(now => removeField(now, id))
    toast({
      title: t('Field deleted'),
      action: <ToastAction onClick={() => change(now => restoreField(now, before, id))}>{t('Undo')}</ToastAction>,
    })
  }

  return (
    <div className="builder">
      <FormCanvas
        schema={schema}
        selectedId={selected?.id}
        change={change}
        select={select}
        add={add}
        duplicate={duplicate}
        remove={remove}
        showPalette={() => show('add')}
      />
      <aside className="builder-side" data-open={isPanelOpen}>
        <Tabs value={panel} onValueChange={show}>
          <TabList aria-label={t('Form Builder')}>
            <Tab value="add">{t('Add Field')}</Tab>
            <Tab value="field">{t('Field Settings')}</Tab>
            <Tab value="form">{t('Form Settings')}</Tab>
            <RiridaIconButton className="builder-close" label={t('Close')} onClick={() => setIsPanelOpen(false)}>
              <CloseGlyph />
            </RiridaIconButton>
          </TabList>
          <TabPanel value="add" className="builder-kinds">
            <FieldPalette add={add} />
          </TabPanel>
          <TabPanel value="field" className="builder-settings">
            {selected ? (
              <FieldSettings
                key={selected.id}
                schema={schema}
                field={selected}
                isNew={selected.id === newId}
                change={patch => change(now => changeField(now, selected.id, patch))}
                changeTitle={title => change(now => changeTitle(now, title))}
                changeSchema={change}
              />
            ) : (
              <div>
                <strong>{t('Select a field')}</strong>
                <p className="text-muted">{t('Pick a field to edit its settings.')}</p>
              </div>
            )}
          </TabPanel>
          <TabPanel value="form" className="builder-settings">
            <FormSettings schema={schema} change={change}>
              {formFields}
            </FormSettings>
          </TabPanel>
        </Tabs>
      </aside>
    </div>
  )
}
