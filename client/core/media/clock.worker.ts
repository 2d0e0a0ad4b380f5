// Browsers slow the clocks of hidden pages down, and those of workers not.
addEventListener('message', ({ data: pause }: MessageEvent<number>) => void setInterval(() => postMessage(0), pause))
