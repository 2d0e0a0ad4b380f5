import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { useText } from '#client/files/shared/lateCopy.ts'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

/** The files that are to go with a message, and how its pictures are sent. */
export default function ChosenFiles({ uploads }: { uploads: ReturnType<typeof useUploads> }) {
  const t = useText()
  const { files, remove, hasPictures, isAsFiles, sendAsFiles } = uploads
  return (
    <>
      <FileTiles files={files} onRemove={({ id }) => remove(id)} />
      {hasPictures && (
        <Checkbox checked={isAsFiles} onCheckedChange={sendAsFiles}>
          {t('Without Compression')}
        </Checkbox>
      )}
    </>
  )
}
