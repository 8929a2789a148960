import Capacitor
import WebKit

/// Talks to one device on the home network, which may ask for an account and sign its certificate itself.
final class DeviceAccess: NSObject, URLSessionDataDelegate {
    let address: URL
    var account: URLCredential?
    /// Hosts for whose certificates no authority signs.
    var selfSigned: [String] = []

    /// The accounts, by host, with which the web view loads pictures until the app ends.
    private static var accounts: [String: URLCredential] = [:]

    private var whenAnswered: ((Bool) -> Void)?

    init?(address text: String) {
        guard let address = URL(string: text), address.host != nil else { return nil }
        self.address = address
    }

    func download(_ request: URLRequest, to target: URL, completion: @escaping (Bool) -> Void) {
        let session = URLSession(configuration: .ephemeral, delegate: self, delegateQueue: nil)
        session.downloadTask(with: request) { file, response, _ in
            let status = (response as? HTTPURLResponse)?.statusCode ?? 0
            guard let file = file, (200..<300).contains(status) else {
                completion(false)
                return
            }
            do {
                if FileManager.default.fileExists(atPath: target.path) {
                    _ = try FileManager.default.replaceItemAt(target, withItemAt: file)
                } else {
                    try FileManager.default.moveItem(at: file, to: target)
                }
                completion(true)
            } catch {
                completion(false)
            }
        }.resume()
        session.finishTasksAndInvalidate()
    }

    /// Asks for the address and decides by the head of the answer, because a camera's stream never ends.
    func signIn(completion: @escaping (Bool) -> Void) {
        whenAnswered = completion
        let session = URLSession(configuration: .ephemeral, delegate: self, delegateQueue: nil)
        session.dataTask(with: address).resume()
        session.finishTasksAndInvalidate()
    }

    private func answer(_ succeeded: Bool) {
        whenAnswered?(succeeded)
        whenAnswered = nil
    }

    // MARK: - URLSessionDataDelegate

    func urlSession(
        _ session: URLSession,
        dataTask: URLSessionDataTask,
        didReceive response: URLResponse,
        completionHandler: @escaping (URLSession.ResponseDisposition) -> Void
    ) {
        let status = (response as? HTTPURLResponse)?.statusCode ?? 0
        let succeeded = (200..<300).contains(status)
        if succeeded, let host = address.host, let account = account {
            DispatchQueue.main.async { DeviceAccess.accounts[host] = account }
        }
        completionHandler(.cancel)
        answer(succeeded)
    }

    func urlSession(_ session: URLSession, task: URLSessionTask, didCompleteWithError error: Error?) {
        answer(false)
    }

    /// What a device is told of its account goes to no other host.
    func urlSession(
        _ session: URLSession,
        task: URLSessionTask,
        willPerformHTTPRedirection response: HTTPURLResponse,
        newRequest request: URLRequest,
        completionHandler: @escaping (URLRequest?) -> Void
    ) {
        var next = request
        if next.url?.host != address.host {
            next.setValue(nil, forHTTPHeaderField: "Authorization")
        }
        completionHandler(next)
    }

    func urlSession(
        _ session: URLSession,
        didReceive challenge: URLAuthenticationChallenge,
        completionHandler: @escaping (URLSession.AuthChallengeDisposition, URLCredential?) -> Void
    ) {
        let space = challenge.protectionSpace
        if selfSigned.contains(space.host), let trust = space.serverTrust {
            completionHandler(.useCredential, URLCredential(trust: trust))
        } else {
            completionHandler(.performDefaultHandling, nil)
        }
    }

    func urlSession(
        _ session: URLSession,
        task: URLSessionTask,
        didReceive challenge: URLAuthenticationChallenge,
        completionHandler: @escaping (URLSession.AuthChallengeDisposition, URLCredential?) -> Void
    ) {
        guard let account = account,
              challenge.protectionSpace.host == address.host,
              challenge.previousFailureCount == 0 else {
            completionHandler(.performDefaultHandling, nil)
            return
        }
        completionHandler(.useCredential, account)
    }

    // MARK: - Web view

    /// What the web view answers to a device that is signed in: for its certificate, then for its account.
    static func credential(for challenge: URLAuthenticationChallenge) -> URLCredential? {
        let space = challenge.protectionSpace
        guard let account = accounts[space.host] else { return nil }
        if let trust = space.serverTrust { return URLCredential(trust: trust) }
        let asksForAccount = [NSURLAuthenticationMethodHTTPBasic, NSURLAuthenticationMethodHTTPDigest]
            .contains(space.authenticationMethod)
        return asksForAccount && challenge.previousFailureCount == 0 ? account : nil
    }
}

extension WebViewDelegationHandler {

    @objc(webView:didReceiveAuthenticationChallenge:completionHandler:)
    public func webView(
        _ webView: WKWebView,
        didReceive challenge: URLAuthenticationChallenge,
        completionHandler: @escaping (URLSession.AuthChallengeDisposition, URLCredential?) -> Void
    ) {
        if let credential = DeviceAccess.credential(for: challenge) {
            completionHandler(.useCredential, credential)
        } else {
            completionHandler(.performDefaultHandling, nil)
        }
    }
}
