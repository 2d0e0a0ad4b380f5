import { useState } from 'react'
import { useText } from '#client/clips/copy.ts'
import { saveClipFolder } from '#client/clips/library/data.ts'
import type { Folder, Library } from '#client/clips/library/useLibrary.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { flattenFolderTree, folderPath, folderSubtreeIds } from '#common/clips/folders.ts'
import { mentions } from '#common/core/words.ts'

const ROOT = '__root__'
/** Whoever does not find a clip among these types more of its name. */
const MOST_SHOWN = 50

interface ClipFolderDialogProps {
  /** None: a new one. */
  folder?: Folder
  /** What a new one lies in. */
  parentId?: string
  workspaceId: string
  library: Library
  onClose: () => void
}

/** Names a folder, says where it lies, and which clips are in it. */
export function ClipFolderDialog({ folder, parentId, workspaceId, library, onClose }: ClipFolderDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { clips, folders, mayChange } = library
  const [id] = useState(() => folder?.id ?? crypto.randomUUID())
  const [name, setName] = useState(folder?.name ?? '')
  const [parent, setParent] = useState((folder ? folder.parent_folder_id : parentId) || ROOT)
  const [typed, setTyped] = useState('')
  const [changed, setChanged] = useState<ReadonlyMap<string, boolean>>(new Map())

  const home = folder?.workspace_id ?? workspaceId
  const below = folderSubtreeIds(folders, folder?.id ?? '')
  const places = flattenFolderTree(
    folders.filter(each => each.workspace_id === home),
    language,
  ).filter(each => !below.has(each.folder.id))
  const known = places.some(each => each.folder.id === parent) ? parent : ROOT
  const own = clips.filter(clip => clip.workspace_id === home && mayChange(clip))
  const isIn = (clip: (typeof clips)[number]) => changed.get(clip.id) ?? clip.folder_id === id
  // Those that are in it stay in sight, whatever somebody looks for next.
  const fitting = own.filter(clip => !isIn(clip) && (!typed.trim() || mentions([clip.name], typed)))
  const shown = [...own.filter(isIn), ...fitting.slice(0, MOST_SHOWN)]
  const isPublic = [...folderPath(folders, known), ...(folder ? [folder] : [])].some(({ link_count }) => link_count)

  async function save() {
    await saveClipFolder({
      id,
      isNew: !folder,
      name: name.trim(),
      parent_folder_id: known === ROOT ? null : known,
      workspace_id: home,
      moved: own.flatMap(clip => (isIn(clip) === (clip.folder_id === id) ? [] : { clip, isInside: isIn(clip) })),
    })
    toast({ title: folder ? t('Folder saved') : t('Folder created'), description: name.trim() })
  }

  return (
    <FormDialog
      title={folder ? t('Edit folder') : t('New folder')}
      saveLabel={folder ? t('Save') : t('Create')}
      canSave={!!name.trim()}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input required maxLength={200} value={name} onChange={({ target }) => setName(target.value)} />
      </FormField>
      {places.length > 0 && (
        <FormField label={t('Lies in')}>
          <Select value={known} onValueChange={setParent}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value={ROOT}>{t('No folder')}</SelectItem>
              {places.map(({ folder: { id: place, name: placeName }, depth }) => (
                <SelectItem key={place} value={place}>
                  {'\u2003'.repeat(Math.min(depth, 5))}
                  {placeName}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      )}
      {isPublic && <Notice>{t('Whoever has the link of a folder also watches what comes into it.')}</Notice>}
      {own.length > 0 && (
        <fieldset>
          <legend className="rd-label">{t('Clips in it')}</legend>
          {own.length > 10 && (
            <RiridaSearchInput
              aria-label={t('Find a clip')}
              placeholder={t('Find a clip')}
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
            />
          )}
          <ul className="clip-choice">
            {shown.map(clip => (
              <li key={clip.id}>
                <Checkbox
                  checked={isIn(clip)}
                  onCheckedChange={isOn => setChanged(now => new Map(now).set(clip.id, isOn))}
                >
                  <bdi>{clip.name}</bdi>
                </Checkbox>
              </li>
            ))}
          </ul>
        </fieldset>
      )}
    </FormDialog>
  )
}
