/*
 * Edits a vault item as a plain form, keeping unsaved typing on the device and merging it with
 * what others have saved. The exported component first reads the kept draft and mounts Editor when
 * that read is done, because Editor takes its starting state from it. From then on the form is
 * what the person types, the base is what it is compared with, and the item is the row on which a
 * save builds. Changes are written back as a draft after a short pause. A save may first ask about
 * people who would lose access, and a version conflict moves item, base and form together to the
 * newer row so that the next save can go through.
 */
import '#client/vault/items/editor.css'
import { useEffect, useRef, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaInfo } from '#client/ui/icons/RiridaInfo.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { useText } from '#client/vault/items/copy.ts'
import { CustomFieldsEditor } from '#client/vault/items/CustomFieldsEditor.tsx'
import { SecretInput } from '#client/vault/items/fields/SecretInput.tsx'
import { directionOfValue } from '#client/vault/items/fields/vaultFieldKinds.ts'
import { generateVaultPassword } from '#client/vault/items/generateVaultPassword.ts'
import { type ItemForm, mergeForms, toForm, toPayload } from '#client/vault/items/itemForm.ts'
import {
  fieldsOfType,
  isLeftToRight,
  isLongField,
  isSecretField,
  type VaultField,
  vaultFieldLabels,
} from '#client/vault/items/vaultFields.ts'
import { typeLooks } from '#client/vault/items/VaultMark.tsx'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import { forgetVaultDraft, keepVaultDraft, readVaultDraft } from '#client/vault/shared/vaultDrafts.ts'
import { saveVaultItem } from '#client/vault/shared/vaultItems.ts'
import { type VaultItemRow, vaultState } from '#client/vault/shared/vaultState.ts'
import { isSame } from '#common/core/isSame.ts'
import { type VaultItemType, vaultItemTypes } from '#common/vault/vault.ts'

interface EditorProps {
  /** Without it the editor makes a new one. */
  item?: VaultItemRow
  /** In which a new one goes. */
  folderId?: string | null
  /**
   * Gets the id of the saved row, and is called when the save hands back a row.
   */
  onSaved: (id: string) => void
  onClose: () => void
}

/** What waits on this device until somebody goes on with it. */
interface Draft {
  /**
   * The fields as typed, complete or not. On reopening they count as this person's side of the
   * merge.
   */
  form: ItemForm
  /** What the item was when somebody began to change it. */
  base: ItemForm
  version: number
}

/**
 * Held outside the component so that each render hands useRecords the same object instead of a new
 * one.
 */
const everyWorkspace = { sort: 'name' } as const

/**
 * Milliseconds of quiet before a draft is stored. Three keystrokes 100 ms apart make one write,
 * 300 ms after the third.
 */
const KEEP_AFTER_MS = 300

/** Creates or changes an item of the vault. */
export default function VaultItemEditorModal(props: EditorProps) {
  // Undefined means the draft is still being read, null that there is none. The two must stay
  // apart, since the editor may mount on null but not on undefined.
  const [draft, setDraft] = useState<Draft | null>()
  // All new items share the one draft name 'new', whatever folder they are begun in, while an
  // existing item has a draft under its own id.
  const name = props.item?.id ?? 'new'
  useEffect(() => {
    // Turned off on cleanup, so that a slow read for a former name can not set its draft after the
    // name has changed or the dialog is gone.
    let isWanted = true
    void readVaultDraft<Draft>(name).then(kept => isWanted && setDraft(kept ?? null))
    return () => void (isWanted = false)
  }, [name])
  // Editor reads the kept draft in its useState initialisers, which run once. Mounted earlier, it
  // would begin from the item and miss the draft.
  return draft === undefined ? null : <Editor {...props} name={name} kept={draft} />
}

/**
 * Holds all editing state. The draft in kept counts at mount only; later writes to the device do
 * not flow back into the form.
 */
function Editor({
  item: opened,
  folderId,
  onSaved,
  onClose,
  name,
  kept,
}: EditorProps & { name: string; kept: Draft | null }) {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const { workspace: active, isMember } = useWorkspaceAccess()
  const { records: workspaces } = useRecords('Workspace', everyWorkspace)

  /** The version on which a save builds. */
  const [item, setItem] = useState(opened)
  // The common ancestor for the next merge and the measure of whether anything has changed. It
  // moves on when a conflict brings a newer row, not while somebody types.
  const [base, setBase] = useState(() => toForm(opened))
  /** Of a new item: sent twice, it is made once. Another tab that takes up the same draft makes one of its own. */
  const [id] = useState(() => crypto.randomUUID())
  // A three-way merge, done once on opening: the draft's own base, what was typed, and the item as
  // it is now. A new item has no current row, so the draft's base stands in for it and nothing can
  // clash.
  const [merged] = useState(() => kept && mergeForms(kept.base, kept.form, opened ? toForm(opened) : kept.base))
  const [form, setForm] = useState(merged?.form ?? base)
  /** What somebody else has written where this person has, too. */
  const [theirs, setTheirs] = useState(merged?.theirs ?? {})
  const [news, setNews] = useState<'kept' | 'changed' | undefined>(kept ? 'kept' : undefined)
  /** Rises with each generated password, which is shown at once. */
  const [generated, setGenerated] = useState(0)
  // Worked out on each render from the contents, so typing a letter and deleting it again leaves
  // the form unchanged.
  const isChanged = !isSame(form, base)
  const isSaved = useRef(false)

  // Each change clears the timer of the one before. The cleanup also runs when the dialog goes
  // away, so a waiting write can not bring back a draft that closing has just forgotten.
  useEffect(() => {
    // A form typed back to its base has nothing worth keeping, so its older draft goes too.
    if (!isChanged) return forgetVaultDraft(name)
    const draft: Draft = { form, base, version: item?.version ?? 0 }
    // A draft that can not be stored must not disturb the typing, so a failure is swallowed.
    const timer = setTimeout(() => void keepVaultDraft(name, draft).catch(() => {}), KEEP_AFTER_MS)
    return () => clearTimeout(timer)
  }, [name, form, base, item, isChanged])

  const change = (next: Partial<ItemForm>) => setForm(now => ({ ...now, ...next }))
  // Builds on the newest state rather than the rendered one, so that several writes in one event
  // do not undo each other.
  function write(field: VaultField | 'title', value: string) {
    setForm(now => ({ ...now, fields: { ...now.fields, [field]: value } }))
  }
  // Takes the other person's value for a field and clears the clash, which makes the offer under
  // that field disappear.
  function settle(field: VaultField | 'title', value: string) {
    write(field, value)
    setTheirs(now => ({ ...now, [field]: undefined }))
  }
  function startOver() {
    forgetVaultDraft(name)
    // Back to the base, which is the item as opened or the newer row after a conflict, and not an
    // empty form.
    setForm(base)
    setTheirs({})
    setNews(undefined)
  }
  async function close() {
    // Evaluated from left to right, so the question is asked only if there is unsaved typing. The
    // saved mark has to come first: after a save the form still differs from the base, which a
    // successful save leaves as it was. It is a ref so that a close right after the save sees it
    // without a new render.
    const mayLose =
      isSaved.current ||
      !isChanged ||
      (await confirm({
        title: t('Close without saving?'),
        description: t('What you have typed here will be gone.'),
        confirmLabel: t('Close without saving'),
        cancelLabel: t('Go on writing'),
        tone: 'danger',
      }))
    if (!mayLose) return
    forgetVaultDraft(name)
    onClose()
  }

  /** In a company vault only those of its workspace can open an item. */
  async function mayMove() {
    const { scope, workspaceId } = form
    // Nothing to ask for a new item, an unshared one, one that stays personal, or one that remains
    // in its workspace. Only a shared item that goes to another company workspace needs the list
    // of outsiders.
    if (!item?.shareCount || scope !== 'COMPANY' || !workspaceId || workspaceId === item.workspaceId) return true
    // If this request fails, the error leaves through save before anything has been written.
    const outsiders = await vaultApi.listOutsiders(item.id, workspaceId)
    const names = outsiders.map(({ full_name, email }) => full_name || email).join(', ')
    // With no outsiders it gives true at once; otherwise the answer of the dialog decides.
    return (
      !outsiders.length ||
      confirm({
        title: t('Take it away from others?'),
        emphasis: names,
        description: t('They do not belong to this workspace, and can not open the item any more.'),
        confirmLabel: t('Save'),
        cancelLabel: t('Go on writing'),
        tone: 'danger',
      })
    )
  }

  // Gives false when nothing was saved but no error is due: the move was declined, or a conflict
  // has been merged and wants another look. Other failures are thrown on to the dialog.
  async function save() {
    // Asked before the request, because the save itself is what takes the item away from others.
    if (!(await mayMove())) return false
    const draft = {
      type: form.type,
      payload: toPayload(form, item?.payload),
      scope: form.scope,
      workspaceId: form.workspaceId,
    }
    try {
      // An existing item goes along as the row on which the change builds. A new one goes with the
      // id chosen at mount, so a second try after a failure carries the same id.
      const row = await saveVaultItem(draft, item ? { item } : { id, folderId })
      isSaved.current = true
      forgetVaultDraft(name)
      toast({ title: t('Saved in your vault') })
      if (row) onSaved(row.id)
    } catch (error) {
      // The newer row is looked for in the shared vault state, not in the error. A new item has no
      // row to look up, so its errors are thrown on.
      const newer = item && vaultState.getSnapshot().items.find(row => row.id === item.id)
      // Merging makes sense only for a 409 with a row of another version at hand. If the state
      // still holds the version that was just refused, a merge would change nothing and the next
      // save would be refused again.
      if (refusalStatus(error) !== 409 || !newer || newer.version === item.version) throw error
      // Suppose the editor began at version 3 and the vault now has 4: the base is the form of 3,
      // the second argument is what was typed here, and the third is the form of 4.
      const both = mergeForms(base, form, toForm(newer))
      // Item and base move on together. With the old item the next save would meet the same
      // conflict, and with the old base the other person's changes would count as typed here.
      setItem(newer)
      setBase(toForm(newer))
      setForm(both.form)
      setTheirs(both.theirs)
      setNews('changed')
      return false
    }
  }

  const label = (field: VaultField | 'title') => t(vaultFieldLabels[field])
  // A new item belongs to whoever writes it. For others the choice of who can open it is left out,
  // so their save keeps the scope the form came with.
  const isOwner = !item || item.ownerId === vaultState.getSnapshot().session?.userId
  /** Where people work now, unless they are guests or interns there, and where the item is. */
  const vaults = workspaces.filter(({ id }) => (isMember && id === active?.id) || id === item?.workspaceId)

  // Chooses the input for a field: long text first, then secrets, then a plain input. A field that
  // was never filled shows as empty text, which keeps the inputs controlled.
  function control(field: VaultField) {
    const value = form.fields[field] ?? ''
    if (isLongField(field))
      return (
        <Textarea
          rows={field === 'noteBody' ? 6 : 3}
          dir={directionOfValue(value, language)}
          value={value}
          onChange={event => write(field, event.target.value)}
        />
      )
    // A new key makes React mount a fresh input for each generated password and drop the state of
    // the former one. Other secret fields have no key and keep theirs.
    if (isSecretField(field))
      return (
        <SecretInput
          key={field === 'password' ? generated : undefined}
          isShown={field === 'password' && generated > 0}
          label={label(field)}
          inputMode={field === 'password' ? undefined : 'numeric'}
          value={value}
          onChange={next => write(field, next)}
        />
      )
    // Fields not named here give undefined, which leaves the type to Input.
    const types = { website: 'url', phoneNumber: 'tel' } as Record<string, string>
    return (
      <Input
        type={types[field]}
        dir={isLeftToRight(field) ? 'ltr' : directionOfValue(value, language)}
        inputMode={field.startsWith('expiry') ? 'numeric' : undefined}
        autoComplete="off"
        {...(field === 'website' && { autoCapitalize: 'none', autoCorrect: 'off' })}
        value={value}
        onChange={event => write(field, event.target.value)}
      />
    )
  }
  // Undefined means there is no clash, while empty text means that the other person has cleared
  // the field. That is still a choice, and is offered as 'Nothing'.
  const choiceOf = (field: VaultField | 'title') => {
    const other = theirs[field]
    if (other === undefined) return
    return (
      <div className="vault-theirs">
        <span>
          {t('Somebody else has written:')} <bdi>{other || t('Nothing')}</bdi>
        </span>
        <Button type="button" variant="link" onClick={() => settle(field, other)}>
          {t('Take that')}
        </Button>
      </div>
    )
  }

  return (
    <FormDialog
      title={item ? t('Edit {0}', item.title) : t('New item')}
      saveLabel={t('Save')}
      canSave={!!form.fields.title?.trim()}
      save={save}
      onClose={() => void close()}
      className="vault-editor"
    >
      {news && (
        <Notice
          tone={news === 'changed' ? 'warning' : 'info'}
          icon={news === 'kept' ? RiridaInfo : undefined}
          action={
            news === 'kept' && (
              <Button type="button" variant="link" onClick={startOver}>
                {t('Start over')}
              </Button>
            )
          }
        >
          {news === 'changed'
            ? t(
                'Somebody else has changed this item meanwhile. What both of you have written is together here: look at it, and save again.',
              )
            : t('Here is what you were writing before.')}
        </Notice>
      )}
      {!item && (
        <SegmentedControl
          ariaLabel={t('Type')}
          value={form.type}
          onValueChange={(type: VaultItemType) => change({ type })}
          options={vaultItemTypes.map(value => {
            const { icon, label } = typeLooks[value]
            return { value, label: t(label), icon }
          })}
          className="vault-types"
        />
      )}
      <div className="vault-form">
        <FormField label={`${label('title')} *`} className="is-wide">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog begins here
            autoFocus={!item}
            required
            autoComplete="off"
            dir={directionOfValue(form.fields.title ?? '', language)}
            value={form.fields.title ?? ''}
            onChange={event => write('title', event.target.value)}
          />
          {choiceOf('title')}
        </FormField>
        {fieldsOfType[form.type].map(field => (
          <div
            key={`${form.type} ${field}`}
            className={isLongField(field) || field === 'website' || field === 'carrier' ? 'is-wide' : undefined}
          >
            <FormField label={label(field)} hint={field === 'password' && t('A generated one has 24 characters.')}>
              {control(field)}
            </FormField>
            {field === 'password' && (
              <Button
                type="button"
                variant="link"
                className="vault-generate"
                onClick={() => {
                  // If generating throws, neither the field nor the counter has been touched, so
                  // the former password stays in place.
                  try {
                    write('password', generateVaultPassword())
                    // Set in the same event as the value, so the fresh input mounts with the new
                    // password already in it.
                    setGenerated(generated + 1)
                  } catch (error) {
                    toast({ variant: 'destructive', title: localizeUiError(error) })
                  }
                }}
              >
                {t('Generate password')}
              </Button>
            )}
            {choiceOf(field)}
          </div>
        ))}
        <CustomFieldsEditor fields={form.customFields} onChange={customFields => change({ customFields })} />
        <FormField label={t('Tags')} hint={t('With commas between them')} className="is-wide">
          <TagsInput value={form.tags} onChange={tags => change({ tags })} />
        </FormField>
        {isOwner && vaults.length > 0 && (
          <fieldset className="is-wide">
            <legend className="rd-label">{t('Who can open it')}</legend>
            <RadioGroup
              aria-label={t('Who can open it')}
              className="vault-scopes"
              value={form.scope === 'COMPANY' ? (form.workspaceId ?? '') : 'me'}
              onValueChange={next =>
                change(
                  next === 'me' ? { scope: 'PERSONAL', workspaceId: null } : { scope: 'COMPANY', workspaceId: next },
                )
              }
            >
              <Radio value="me">{t('Only me, and whom I share it with')}</Radio>
              {vaults.map(workspace => (
                <Radio key={workspace.id} value={workspace.id}>
                  {t('Company vault of {0}', workspace.name)}
                </Radio>
              ))}
            </RadioGroup>
            <p className="rd-hint">
              {t('Members see that there is a company item, not what it says, and can ask you for it.')}
            </p>
          </fieldset>
        )}
      </div>
    </FormDialog>
  )
}

/**
 * Splits at Latin and Arabic commas, trims, and drops empty pieces and repeats while keeping the
 * first order. 'home, work,,home' gives home and work; 'Home' and 'home' stay two tags.
 */
const toTags = (text: string) => [
  ...new Set(
    text
      .split(/[,،]/)
      .map(tag => tag.trim())
      .filter(Boolean),
  ),
]

/**
 * Keeps the text as typed beside the tags read from it. Shown from the tags alone, 'home,' would
 * turn back into 'home' at once, and nobody could type the comma before a second tag.
 */
function TagsInput({ value, onChange }: { value: string[]; onChange: (tags: string[]) => void }) {
  const [typed, setTyped] = useState({ text: value.join(', '), tags: value })
  // Compared by identity: as long as the parent hands back the very array it was given, the typed
  // text stands. Another array, as after starting over or a merge, replaces the text with its
  // joined tags. A parent that copied the array would break typing.
  const text = typed.tags === value ? typed.text : value.join(', ')
  return (
    <Input
      autoComplete="off"
      value={text}
      onChange={event => {
        const tags = toTags(event.target.value)
        // The same array must go into the state and to the parent, since the comparison above
        // depends on it.
        setTyped({ text: event.target.value, tags })
        onChange(tags)
      }}
    />
  )
}
