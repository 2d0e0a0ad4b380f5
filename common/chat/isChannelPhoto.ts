const photo = /^data:image\/(webp|jpeg);base64,[A-Za-z\d+/]+={0,2}$/
const LONGEST = 88_000

/** Pictures of channels are small, and come with the channel itself. */
export const isChannelPhoto = (address: string) => address.length <= LONGEST && photo.test(address)
