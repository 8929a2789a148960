import Capacitor
import Foundation

/// One socket, opened with the cookies that the app's requests to the same host have been given.
final class LiveSocket: NSObject, URLSessionWebSocketDelegate {
    private let call: CAPPluginCall
    private var session: URLSession?
    private var task: URLSessionWebSocketTask?
    private var hasEnded = false

    init(call: CAPPluginCall) {
        self.call = call
    }

    func open(_ address: URL, origin: String) {
        var request = URLRequest(url: address)
        request.httpShouldHandleCookies = false
        for (name, value) in HTTPCookie.requestHeaderFields(with: cookies(for: address)) {
            request.setValue(value, forHTTPHeaderField: name)
        }
        request.setValue(origin, forHTTPHeaderField: "Origin")

        // The session holds this object until the socket has ended.
        let session = URLSession(configuration: .ephemeral, delegate: self, delegateQueue: nil)
        let task = session.webSocketTask(with: request)
        self.session = session
        self.task = task
        task.resume()
        receive(from: task)
    }

    func close() {
        task?.cancel(with: .normalClosure, reason: nil)
    }

    private func cookies(for address: URL) -> [HTTPCookie] {
        var parts = URLComponents(url: address, resolvingAgainstBaseURL: false)
        parts?.scheme = "http"
        return parts?.url.flatMap { HTTPCookieStorage.shared.cookies(for: $0) } ?? []
    }

    private func receive(from task: URLSessionWebSocketTask) {
        task.receive { [weak self] result in
            guard let self = self else { return }
            switch result {
            case .success(let message):
                if case .string(let text) = message { self.tell("message", text) }
                self.receive(from: task)
            case .failure:
                self.end(failed: true)
            }
        }
    }

    func end(failed: Bool) {
        guard !hasEnded else { return }
        hasEnded = true
        if failed { tell("error") }
        call.keepAlive = false
        tell("close")
        session?.finishTasksAndInvalidate()
    }

    private func tell(_ type: String, _ text: String = "") {
        call.resolve(["type": type, "text": text])
    }

    // MARK: - URLSessionWebSocketDelegate

    func urlSession(
        _ session: URLSession,
        webSocketTask: URLSessionWebSocketTask,
        didOpenWithProtocol protocolName: String?
    ) {
        tell("open")
    }

    func urlSession(
        _ session: URLSession,
        webSocketTask: URLSessionWebSocketTask,
        didCloseWith closeCode: URLSessionWebSocketTask.CloseCode,
        reason: Data?
    ) {
        end(failed: false)
    }

    func urlSession(_ session: URLSession, task: URLSessionTask, didCompleteWithError error: Error?) {
        end(failed: error != nil)
    }
}
