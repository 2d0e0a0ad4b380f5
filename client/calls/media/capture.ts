import { camera, microphone } from '#client/calls/media/chosenDevices.ts'

/** In larger calls everybody sends a smaller picture, since they send it to each of the others. */
const TIERS = {
  desktop: [
    { from: 8, width: 640, height: 360, frameRate: 20 },
    { from: 4, width: 960, height: 540, frameRate: 24 },
    { from: 0, width: 1280, height: 720, frameRate: 30 },
  ],
  phone: [
    { from: 8, width: 320, height: 180, frameRate: 12 },
    { from: 4, width: 480, height: 270, frameRate: 15 },
    { from: 0, width: 640, height: 360, frameRate: 20 },
  ],
}

export const isMobileDevice = () => matchMedia('(pointer: coarse) and (hover: none)').matches

export function cameraTier(peers: number, isMobile = isMobileDevice()) {
  const { from: _, ...tier } = TIERS[isMobile ? 'phone' : 'desktop'].find(({ from }) => peers >= from)!
  return tier
}

/** This one and no other, or the one that they have chosen before, if it is still there. */
const chosen = (deviceId: string, usual: string) =>
  deviceId ? { deviceId: { exact: deviceId } } : usual ? { deviceId: { ideal: usual } } : {}

export const microphoneConstraints = (deviceId = ''): MediaTrackConstraints => ({
  echoCancellation: true,
  noiseSuppression: true,
  autoGainControl: true,
  channelCount: { ideal: 1 },
  ...chosen(deviceId, microphone.get()),
})

export function cameraConstraints(peers = 0, deviceId = '', isMobile?: boolean): MediaTrackConstraints {
  const { width, height, frameRate } = cameraTier(peers, isMobile)
  return {
    width: { ideal: width, max: width },
    height: { ideal: height, max: height },
    aspectRatio: { ideal: 16 / 9 },
    frameRate: { ideal: frameRate, max: frameRate },
    ...chosen(deviceId, camera.get()),
  }
}

export function screenConstraints(peers: number, isMobile = isMobileDevice()): MediaTrackConstraints {
  const isLarge = peers >= 8
  if (isMobile) return { width: { max: 1280 }, height: { max: 720 }, frameRate: { max: isLarge ? 8 : 10 } }
  return isLarge
    ? { width: { max: 1600 }, height: { max: 900 }, frameRate: { max: 8 } }
    : { width: { max: 1920 }, height: { max: 1080 }, frameRate: { max: 15 } }
}
