import { useRef, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { ReferenceField } from '#client/crm/properties/shared/ReferenceField.tsx'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { addTaskFiles } from '#client/tasks/shared/addTaskFiles.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { IMAGE_TYPES, MOST_IMAGE_BYTES, type ProductImage } from '#common/crm/properties/propertyTypes.ts'

interface ProductImageFieldProps {
  label: string
  value: Partial<ProductImage> | '' | null | undefined
  onChange: (value: Partial<ProductImage> | null) => void
}

/** The picture of a product. It lies among the files of a task, and only those see it who may open that. */
export default function ProductImageField({ label, value, onChange }: ProductImageFieldProps) {
  const t = useText()
  const [taskId, setTaskId] = useState(value ? value.task_id : undefined)
  const { record: task } = useRecord('Task', taskId)
  return (
    <fieldset className="grid gap-md">
      <legend className="rd-label">{label}</legend>
      {!!value && <FileTiles files={[value]} />}
      <ReferenceField
        type="tasks"
        label={t('Find original task')}
        value={taskId ? { type: 'Task', id: taskId } : null}
        named={task?.title}
        onChange={next => setTaskId(next?.id)}
      />
      {task && <ImagesOfTask key={task.id} task={task} chosen={value ? value.id : undefined} choose={onChange} />}
    </fieldset>
  )
}

interface ImagesOfTaskProps {
  task: RecordOf<'Task'>
  chosen?: string
  choose: (image: Partial<ProductImage>) => void
}

function ImagesOfTask({ task, chosen, choose }: ImagesOfTaskProps) {
  const t = useText()
  const [problem, setProblem] = useState('')
  const input = useRef<HTMLInputElement>(null)
  const toImage = (file: StoredFile): ProductImage => ({ ...file, task_id: task.id, sha256: '' })
  const { answer: can } = useAnswer(() => taskAccess.getCapabilities(task.id))
  const { files, add, isUploading } = useUploads(`product-image:${task.id}`, {
    purpose: 'task_attachment',
    workspaceId: task.workspace_id,
    taskId: task.id,
    onUploaded: async file => {
      await addTaskFiles(task, [file])
      choose(toImage(file))
    },
  })
  const isFit = ({ file_type, size }: Pick<StoredFile, 'file_type' | 'size'>) =>
    IMAGE_TYPES.includes(file_type) && size > 0 && size <= MOST_IMAGE_BYTES
  const images = ((task.attachments ?? []) as StoredFile[]).filter(isFit)
  return (
    <div className="grid gap-sm">
      {images.length > 0 ? (
        <ul className="flex flex-wrap gap-sm">
          {images.map(file => (
            <li key={file.id}>
              <Button
                type="button"
                size="sm"
                variant={file.id === chosen ? 'secondary' : 'outline'}
                aria-pressed={file.id === chosen}
                onClick={() => choose(toImage(file))}
              >
                <bdi className="max-w-[200px] truncate">{file.file_name}</bdi>
              </Button>
            </li>
          ))}
        </ul>
      ) : (
        <p className="text-muted">{t('No permitted tasks or images on this page.')}</p>
      )}
      {can?.canManageAttachments && (
        <>
          <FileTiles files={files} />
          {problem && <Notice tone="danger">{problem}</Notice>}
          <div>
            <Button
              type="button"
              variant="secondary"
              size="sm"
              disabled={isUploading}
              onClick={() => input.current?.click()}
            >
              {isUploading ? t('Uploading…') : t('Upload image')}
            </Button>
            <FileInput
              ref={input}
              accept={IMAGE_TYPES.join()}
              onFiles={chosen => {
                const fitting = chosen.filter(({ type, size }) => isFit({ file_type: type, size }))
                setProblem(fitting.length ? '' : t('PNG/JPEG/WebP · 1 byte–7 MiB'))
                if (fitting.length) void add(fitting.slice(0, 1))
              }}
            />
          </div>
          <p className="rd-hint">
            <span dir="ltr">{t('PNG / JPEG / WebP · ≤ 7 MiB · ≤ 16 MP')}</span>
          </p>
          <p className="rd-hint">
            {t(
              'The image is stored in this task’s files with its permissions. Changing or cancelling the product value keeps the original file. Save the product value separately after image verification.',
            )}
          </p>
        </>
      )}
      <a className="justify-self-start text-primary" href={taskAddress(task.id)} target="_blank" rel="noreferrer">
        {t('Manage original Task files')}
      </a>
    </div>
  )
}
