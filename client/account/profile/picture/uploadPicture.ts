import { integrations } from '#client/core/files/uploads.ts'

/** Stores a photo, and answers its address. */
export async function uploadPicture(file: File, onProgress?: (percent: number) => void) {
  const { file_url } = await integrations.Core.UploadFile({
    file,
    purpose: 'avatar',
    onUploadProgress: ({ loaded, total }) => onProgress?.(total ? Math.round((loaded / total) * 100) : 0),
  })
  return file_url
}
