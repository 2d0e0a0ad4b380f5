import { integrations } from '#client/core/files/uploads.ts'

/** A picture that somebody has chosen, as the browser shows it. Whoever is done with it revokes its `url`. */
export interface ReadPicture {
  file: File
  image: HTMLImageElement
  url: string
}

const isHeic = ({ name, type }: File) => /\.hei[cf]$/i.test(name) || /^image\/hei[cf](-sequence)?$/i.test(type)

/** Reads a picture, also one as phones take them. */
export async function readPicture(chosen: File): Promise<ReadPicture> {
  const file = isHeic(chosen) ? await integrations.Core.PrepareImage({ file: chosen }) : chosen
  const url = URL.createObjectURL(file)
  const image = new Image()
  image.src = url
  try {
    await image.decode()
  } catch (error) {
    URL.revokeObjectURL(url)
    throw error
  }
  return { file, image, url }
}
