/** How long received messages are collected before they are passed on, in milliseconds: one screen frame. */
const FRAME = 16

addEventListener('message', ({ data: address, ports: [line] }: MessageEvent<string>) => {
  const socket = new WebSocket(address)
  let received: string[] = []
  const handOver = () => {
    if (received.length) line!.postMessage(received)
    received = []
  }
  socket.onopen = () => line!.postMessage('open')
  socket.onclose = () => {
    handOver()
    line!.postMessage('closed')
  }
  socket.onmessage = ({ data }) => {
    if (received.push(String(data)) === 1) setTimeout(handOver, FRAME)
  }
  line!.onmessage = ({ data }) => (data === null ? socket.close() : socket.send(data))
})
