/** The connection over which the server opens forms on this device, while it is open. */
export const pushChannel: { socket?: Pick<WebSocket, 'send'> } = {}
