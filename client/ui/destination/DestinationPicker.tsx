import { useText } from '#client/ui/destination/copy.ts'
import { FolderPicker, type FolderPickerProps } from '#client/ui/destination/FolderPicker.tsx'
import { HierarchyPicker, type HierarchyPickerProps } from '#client/ui/destination/HierarchyPicker.tsx'
import { PickerDialog } from '#client/ui/destination/PickerDialog.tsx'

/** Asks where something is to go: in the workspace, or with a `folderSource` among the folders of a connected drive. */
export function DestinationPicker(props: HierarchyPickerProps | FolderPickerProps) {
  const t = useText()
  if (props.folderSource)
    return (
      <PickerDialog description={t('Open and choose a folder.')} {...props}>
        {confirmation => <FolderPicker {...props} {...confirmation} />}
      </PickerDialog>
    )
  return <PickerDialog {...props}>{confirmation => <HierarchyPicker {...props} {...confirmation} />}</PickerDialog>
}
