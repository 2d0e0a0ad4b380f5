import { FileTiles, type ShownFile } from '#client/files/shared/FileTiles.tsx'
import { useText } from '#client/files/shared/lateCopy.ts'
import { useFileRemoval } from '#client/files/shared/useFileRemoval.ts'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

/** The files that are to go with a message, and how its pictures are sent. */
export default function ChosenFiles({ uploads }: { uploads: ReturnType<typeof useUploads> }) {
  const t = useText()
  const { files, remove, hasPictures, isAsFiles, sendAsFiles } = uploads
  const removeFile = useFileRemoval<ShownFile>(({ id }) => remove(id!))
  return (
    <>
      <FileTiles files={files} onRemove={removeFile} />
      {hasPictures && (
        <Checkbox checked={isAsFiles} onCheckedChange={sendAsFiles}>
          {t('Without Compression')}
        </Checkbox>
      )}
    </>
  )
}
